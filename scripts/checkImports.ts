/**
 * Fails on an import cycle between files, on an import against the order of the folders, and on
 * a native package imported outside src/platform. Fails as well on a live region that isn't a live text.
 */
import { existsSync, readdirSync, readFileSync, statSync } from 'node:fs';
import { dirname, join, relative, resolve } from 'node:path';

const root = resolve(import.meta.dirname, '..');
const src = join(root, 'src');

/** Each folder may import from its own layer and the ones before it. */
const layers = [
  ['platform', 'assets'],
  ['locale'],
  ['backend'],
  ['design'],
  ['workout-model', 'shell', 'updates'],
  ['rides'],
  ['devices/protocols'],
  ['charts/render'],
  ['zones'],
  ['devices'],
  ['accounts'],
  ['wellness'],
  ['calendar'],
  ['charts'],
  ['records'],
  ['workout'],
  ['assistant'],
  ['home'],
  ['notifications'],
  ['plan'],
  ['recording'],
  ['settings'],
  ['app'],
];
const folders = layers.flat().sort((a, b) => b.length - a.length);

/** Packages that any folder may use: they draw or navigate, and run alike everywhere. */
const openPackages =
  /^(react|react\/.*|react-dom|react-native|react-native-svg|react-native-safe-area-context|@react-navigation\/.*|vitest|@testing-library\/.*|node:.*)$/;
const nativePackages = /\b(expo|react-native)\b/;

function filesBelow(folder: string): string[] {
  return readdirSync(folder).flatMap((name) => {
    const path = join(folder, name);
    if (statSync(path).isDirectory()) return filesBelow(path);
    return /\.tsx?$/.test(name) ? [path] : [];
  });
}

// Statements first, then calls.
const importPattern =
  /\b(?:import|export)\s+(type\s)?(?:[^'"`;=()]*?\bfrom\s*)?['"]([^'"]+)['"]|\b(typeof\s+)?(?:import|require)\((?:\s|\/\*.*?\*\/)*['"`]([^'"`]+)['"`]/g;

interface Import {
  target: string;
  typeOnly: boolean;
}

function importsOf(file: string): Import[] {
  const text = readFileSync(file, 'utf8');
  return [...text.matchAll(importPattern)].map((match) => ({
    target: match[2] ?? match[4] ?? '',
    typeOnly: Boolean(match[1] ?? match[3]),
  }));
}

/** The files an import may mean: a module can have one form for phones and one for browsers. */
function locate(file: string, target: string): string[] {
  const base = target.startsWith('#/')
    ? join(src, target.slice(2))
    : resolve(dirname(file), target);
  const endings = ['', '.ts', '.tsx', '.web.ts', '.web.tsx', '/index.ts', '/index.tsx'];
  return endings
    .map((end) => base + end)
    .filter((path) => existsSync(path) && statSync(path).isFile());
}

const folderOf = (file: string): string =>
  folders.find((folder) => relative(src, file).startsWith(`${folder}/`)) ?? '';
const layerOf = (folder: string): number => layers.findIndex((layer) => layer.includes(folder));

/** Phones know live regions on some elements only, or not at all: `LiveText` is made for all of them. */
const liveRegion = /\baria-live\b|\baccessibilityLiveRegion\b/;
const liveTexts = join(src, 'design/text/LiveText');

const faults: string[] = [];
const graph = new Map<string, string[]>();

for (const file of filesBelow(src)) {
  if (!file.startsWith(liveTexts) && liveRegion.test(readFileSync(file, 'utf8'))) {
    faults.push(
      `${relative(root, file)}: what screen readers say by themselves is a live DataText`,
    );
  }
  const edges: string[] = [];
  for (const { target, typeOnly } of importsOf(file)) {
    const name = relative(root, file);
    if (!target.startsWith('.') && !target.startsWith('#/')) {
      if (
        folderOf(file) !== 'platform' &&
        nativePackages.test(target) &&
        !openPackages.test(target)
      ) {
        faults.push(`${name}: only src/platform imports the native package ${target}`);
      }
      continue;
    }
    const found = locate(file, target);
    if (!found[0]) {
      if (!/\.(json|png|webp|ttf|woff2|svg)$/.test(target))
        faults.push(`${name}: ${target} not found`);
      continue;
    }
    const from = folderOf(file);
    const to = folderOf(found[0]);
    if (layerOf(to) > layerOf(from)) faults.push(`${name}: ${from} must not import from ${to}`);
    if (!typeOnly) edges.push(...found);
  }
  graph.set(file, edges);
}

const state = new Map<string, 'open' | 'done'>();
function visit(file: string, path: string[]): void {
  if (state.get(file) === 'done') return;
  if (state.get(file) === 'open') {
    const cycle = [...path.slice(path.indexOf(file)), file].map((step) => relative(src, step));
    faults.push(`import cycle: ${cycle.join(' → ')}`);
    return;
  }
  state.set(file, 'open');
  for (const next of graph.get(file) ?? []) visit(next, [...path, file]);
  state.set(file, 'done');
}
for (const file of graph.keys()) visit(file, []);

if (faults.length > 0) {
  console.error(faults.join('\n'));
  process.exit(1);
}
console.log(`Imports in order: ${graph.size} files`);
