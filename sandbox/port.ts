/** Where the sandbox listens; metro.config.cjs leads to the same place. */
export const port = Number(process.env.PORT ?? 4310);
