export function tick(): void {}
