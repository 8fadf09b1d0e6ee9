// @vitest-environment node
import { expect, test } from 'vitest';
import { isEsriShareUrl, isPngDataUrl, LONGEST_MESSAGE, serializeSharePayload } from './messages';

test('a payload can stand in a script, whatever it holds', () => {
  // An end tag in capitals, the start of an HTML comment and two line separators: text that could
  // end the script element or upset its parsing.
  const payload = { title: '</SCRIPT><!--\u2028\u2029', half: 0.5 };
  const text = serializeSharePayload(payload);
  expect(text).not.toMatch(/[<\u2028\u2029]/);
  expect(JSON.parse(text)).toEqual(payload);
});

const MAP =
  'https://server.arcgisonline.com/ArcGIS/rest/services/World_Street_Map/MapServer/export?';
// The length must stay below 1600, so 1599 passes and 1600 doesn't. Cutting the last letter
// removes the "?" that has to follow the path. The object has a short length but isn't a string.
test.each([
  [MAP, true],
  [MAP.replace('server.', 'services.'), true],
  [MAP.padEnd(1599, 'a'), true],
  [MAP.padEnd(1600, 'a'), false],
  [MAP.slice(0, -1), false],
  [MAP.replace('https', 'http'), false],
  [MAP.replace('server.arcgisonline.com', 'server.arcgisonline.com.example'), false],
  [MAP.replace('World_Street_Map', 'World_Imagery'), false],
  [{ length: 5 }, false],
])('%.90s is an address of a street map: %s', (url, expected) => {
  expect(isEsriShareUrl(url)).toBe(expected);
});

const PNG = 'data:image/png;base64,iVBORw0KGgo';
// The foreign letter lies beyond the first 65,536 letters, so a check of the first chunk alone
// would miss it. "AA" makes 13 letters of Base64, which atob refuses and the pattern then accepts.
test.each<[string, unknown, boolean]>([
  ['a picture', `${PNG}AAAANSUhEUg==`, true],
  ['one broken into lines', `${PNG}AAAA\r\nNSUhEUg==\n`, true],
  ['one whose length no encoder gives', `${PNG}AA`, true],
  ['a signature alone', PNG, false],
  ['one with a blank', `${PNG}AAAA NSUh`, false],
  ['one with a foreign letter at its end', `${PNG}${'A'.repeat(70_000)}"`, false],
  ['a JPEG', 'data:image/jpeg;base64,/9j/4AAQSkZJRg==', false],
  ['the longest one', PNG.padEnd(LONGEST_MESSAGE - 1, 'A'), true],
  ['a longer one', PNG.padEnd(LONGEST_MESSAGE, 'A'), false],
  ['nothing', undefined, false],
])('%s is a PNG: %#', (_, data, expected) => {
  expect(isPngDataUrl(data)).toBe(expected);
});
