// Puts the texts of assets/Texts/ in order, after a merge too: node scripts/texts.mjs
import { readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';

export const languages = ['EN', 'DE', 'FR', 'ES', 'RU', 'AR', 'CN', 'TW', 'JP'];
const folder = new URL('../assets/Texts/', import.meta.url);

// Two branches that both add a text at the end leave no comma between them.
export const readTexts = (file) => JSON.parse(readFileSync(new URL(file, folder), 'utf8').replace(/\},?\n"/g, '},\n"'));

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
