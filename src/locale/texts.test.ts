/*
 * Holds the JSON texts of the three languages against each other and against rules of spelling and
 * wording. They are read straight from disk when the module is loaded, topic by topic, and most
 * tests compare these lists. One test also looks each text up as the app does, for which all texts
 * are loaded first. Most tests collect their faults in a list and expect it to be empty, so a
 * failure names every fault at once.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { beforeAll, expect, test } from 'vitest';
import { loadAllTexts } from './allTexts.fixture';
import { decimalDot } from './digits';
import { glossary } from './glossary.fixture';
import { LOCALES, type LocaleCode } from './texts';
import { textFor } from './translate';

const folder = join(import.meta.dirname, 'texts');
/**
 * Whatever is not a .ts file here is taken for a topic's folder, and must hold a JSON file for
 * each language, or reading throws before any test runs.
 */
const topics = readdirSync(folder).filter((name) => !name.endsWith('.ts'));

/**
 * Pairs and not one merged object, so that a key which two topics share is still seen twice.
 */
const read = (locale: LocaleCode): [string, string][] =>
  topics.flatMap((topic) =>
    Object.entries<string>(JSON.parse(readFileSync(join(folder, topic, `${locale}.json`), 'utf8'))),
  );

const source = join(import.meta.dirname, '..');
const files = readdirSync(source, { recursive: true, encoding: 'utf8' });

const texts = { fa: read('fa'), ar: read('ar'), en: read('en') };

beforeAll(loadAllTexts);

test('every key stands once, in every language', () => {
  const keysOf = (locale: LocaleCode) => texts[locale].map(([key]) => key);
  const all = [...new Set(LOCALES.flatMap(keysOf))];
  const faults = LOCALES.flatMap((locale) => {
    const keys = keysOf(locale);
    const found = new Set<string>();
    // The size on the left is read before the key is added, so both sides are equal just when the
    // key was there already.
    const repeated = keys.filter((key) => found.size === found.add(key).size);
    const lacking = all.filter((key) => !found.has(key));
    return [
      ...lacking.map((key) => `${locale} lacks ${key}`),
      ...repeated.map((key) => `${locale} has ${key} twice`),
    ];
  });
  expect(faults).toEqual([]);
  for (const locale of LOCALES) {
    // By now no key is lacking or repeated, so `all` is the order of the first language, and the
    // others must match it place by place.
    const moved = keysOf(locale).find((key, at) => key !== all[at]);
    expect(moved, `stands elsewhere in ${locale}`).toBeUndefined();
  }
});

test('every text of every topic is loaded', () => {
  // Looked-up texts differ from the files in their decimal and percent signs, so the file's text
  // is changed likewise before comparing.
  const shown = (text: string) => decimalDot(text).replaceAll('٪', '%');
  for (const locale of LOCALES) {
    const lost = texts[locale].filter(([key, text]) => textFor(key, null, locale) !== shown(text));
    expect(lost).toEqual([]);
  }
});

test('a text has the same placeholders in every language', () => {
  // Not every language has other words for one than for more.
  const placeholders = (text = '') => (text.match(/\{\{[^}:]*\}\}/g) ?? []).sort().join();
  // Placeholders are sorted before they are compared, so word order is free, but one used twice
  // must stand twice in each language. Those with a colon are left out.
  const others = [new Map(texts.en), new Map(texts.ar)];
  const different = texts.fa.filter(([key, text]) =>
    others.some((other) => placeholders(other.get(key)) !== placeholders(text)),
  );
  expect(different).toEqual([]);
});

test('each language is written in its own letters', () => {
  // Languages are called by their own names.
  const foreign = (locale: LocaleCode, letters: RegExp) =>
    texts[locale].filter(([key, text]) => letters.test(text) && !/^settings\.locale/.test(key));
  // Arabic yeh and kaf look much like the Persian letters but are other characters.
  expect(foreign('fa', /[يك]/)).toEqual([]);
  expect(foreign('ar', /[یکگپچ]/)).toEqual([]);
  expect(foreign('en', /[\u0600-\u06ff]/)).toEqual([]);
});

test('one thing has one name in all texts', () => {
  const faults = LOCALES.flatMap((locale) =>
    glossary[locale].flatMap(({ word, not, but = [] }) => {
      const others = texts[locale].filter(([, text]) => not.test(text));
      // An exception is the beginning of a key. Once no text below it has the unwanted word, it is
      // reported too, so the list of exceptions can't outlive its need.
      const stale = but.filter((start) => !others.some(([key]) => key.startsWith(start)));
      return [
        ...others
          .filter(([key]) => !but.some((start) => key.startsWith(start)))
          .map(([key, text]) => `${locale} ${key} should say ${word}: ${text}`),
        ...stale.map((start) => `${locale} ${start} is no exception to ${word}`),
      ];
    }),
  );
  expect(faults).toEqual([]);
});

test('Persian words keep their zero-width joiners', () => {
  const words = readFileSync(join(import.meta.dirname, 'joinedWords.fixture.txt'), 'utf8').split(
    '\n',
  );
  const unjoined = new Set(words.filter(Boolean).map((word) => word.replaceAll('\u200c', '')));
  // The pattern takes the joiner as part of a word, so a word written rightly stays whole and
  // differs from its unjoined form. Without it, the halves would be looked up one by one.
  const faults = texts.fa.filter(([, text]) =>
    text.match(/[\u0621-\u065f\u066e-\u06d3\u200c]+/g)?.some((word) => unjoined.has(word)),
  );
  expect(faults).toEqual([]);
});

test('only the sign-up uses the texts that are loaded for it alone', () => {
  const elsewhere = files
    .filter((name) => /\.tsx?$/.test(name) && !name.startsWith('accounts/'))
    .map((name) => readFileSync(join(source, name), 'utf8'))
    .join();
  const own = JSON.parse(readFileSync(join(folder, 'signup/fa.json'), 'utf8'));
  // Finds only keys written out whole in single quotes. The Persian file will do for all, as the
  // languages share their keys.
  expect(Object.keys(own).filter((key) => elsewhere.includes(`'${key}'`))).toEqual([]);
});
