/** Creating a platform formatter is slow on phones: each combination of arguments is created once. */
export function keepFormatters<Options, Formatter>(
  create: (locale: string | undefined, options: Options | undefined) => Formatter,
): (locale?: string, options?: Options) => Formatter {
  const kept = new Map<string, Formatter>();
  return (locale, options) => {
    const key = `${locale ?? ''} ${options ? JSON.stringify(options) : ''}`;
    let formatter = kept.get(key);
    if (!formatter) kept.set(key, (formatter = create(locale, options)));
    return formatter;
  };
}
