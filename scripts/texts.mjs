// Puts the texts of assets/Texts/ in order, after a merge too: node scripts/texts.mjs
import { readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';

export const languages = ['EN', 'DE', 'FR', 'ES', 'RU', 'AR', 'CN', 'TW', 'JP'];
const folder = new URL('../assets/Texts/', import.meta.url);

// Line by line: where two branches have changed a text, a merge leaves the lines of both, and the last one counts.
export function readTexts(file) {
  const texts = {};
  let text;
  for (const line of readFileSync(new URL(file, folder), 'utf8').split('\n')) {
    const [, key] = line.match(/^(".*"): \{$/) ?? [];
    const [, language, words] = line.match(/^  "(\w\w)": (".*")\}?,?$/) ?? [];
    if (key) text = texts[JSON.parse(key)] ??= {};
    if (words) text[language] = JSON.parse(words);
  }
  return texts;
}

export function writeTexts(file, texts) {
  const records = Object.keys(texts).sort().map((key) => {
    const lines = languages.map((language) => `\n  "${language}": ${JSON.stringify(texts[key][language] ?? '')}`);
    return `${JSON.stringify(key)}: {${lines.join(',')}}`;
  });
  writeFileSync(new URL(file, folder), `{\n${records.join(',\n')}\n}\n`);
}

if (process.argv[1] === fileURLToPath(import.meta.url)) {
  for (const file of readdirSync(folder)) writeTexts(file, readTexts(file));
}
