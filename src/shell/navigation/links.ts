import type { IntegrationCallbackParams } from './routeParams';

const callbacks: [keyof IntegrationCallbackParams, RegExp][] = [
  ['garminCallback', /garmin-(auth|callback)/],
  ['wahooCallback', /wahoo-(auth|callback)/],
  ['cloudIntegrationCallback', /integration-auth/],
];

/**
 * What a link asks for: the settings screen with the answer of a linked service's sign-in page,
 * once for each service the path names. An unknown or malformed link asks for nothing.
 */
export function readLink(link: string | null | undefined): IntegrationCallbackParams[] {
  if (!link) return [];
  const [path = '', query = ''] = link.replace(/^[^:/]+:\/\//, '').split('?');
  try {
    const values = readQuery(query);
    return callbacks
      .filter(([, pattern]) => pattern.test(path.toLowerCase()))
      .map(([param]) => ({ [param]: values }));
  } catch {
    return [];
  }
}

function readQuery(query: string): Record<string, string> {
  const values: Record<string, string> = Object.create(null);
  for (const pair of query.split('&')) {
    const [name = '', value = ''] = pair.split('=');
    if (name) values[name] = decodeURIComponent(value);
  }
  return values;
}
