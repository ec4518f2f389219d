// Draws the pictures in assets/Pictures/ from the sources in art/: all, or those whose folder or name is given.
//
//   apt-get install librsvg2-bin pngquant optipng fonts-noto-core fonts-noto-cjk
//   npm install --no-save --no-package-lock world-atlas@2.0.2
//   node scripts/pictures.mjs [FOLDER | NAME]...
import { execFile, spawnSync } from 'node:child_process';
import { mkdirSync, mkdtempSync, readdirSync, rmSync, writeFileSync } from 'node:fs';
import { availableParallelism, tmpdir } from 'node:os';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { promisify } from 'node:util';

const run = promisify(execFile);
const root = fileURLToPath(new URL('..', import.meta.url));
const wanted = process.argv.slice(2);

const packages = { 'rsvg-convert': 'librsvg2-bin', pngquant: 'pngquant', optipng: 'optipng' };
const lacking = Object.keys(packages).filter((program) => spawnSync(program, ['--version']).error);
if (lacking.length) leave(`apt-get install ${lacking.map((program) => packages[program]).join(' ')}`);

function leave(command) {
  console.error(`Packages are missing: ${command}`);
  process.exit(1);
}

const scratch = mkdtempSync(join(tmpdir(), 'pictures-'));

const jobs = [];
for (const source of readdirSync(join(root, 'art')).filter((file) => file.endsWith('.mjs')).sort()) {
  const folders = (await import(join(root, 'art', source))).default ?? {};
  for (const [folder, pictures] of Object.entries(folders))
    for (const [name, svg] of Object.entries(pictures))
      if (!wanted.length || wanted.includes(folder) || wanted.includes(name)) jobs.push({ folder, name, svg });
}

async function draw({ folder, name, svg }) {
  const target = join(root, 'assets/Pictures', folder);
  mkdirSync(target, { recursive: true });
  const drawing = join(scratch, `${folder}-${name}.svg`), png = join(target, `${name}.png`);
  try {
    writeFileSync(drawing, typeof svg === 'function' ? svg() : svg);
  } catch (error) {
    if (error.code !== 'MODULE_NOT_FOUND') throw error;
    leave('npm install --no-save --no-package-lock world-atlas@2.0.2');
  }
  await run('rsvg-convert', ['-o', png, drawing]);
  await run('pngquant', ['--force', '--skip-if-larger', '--speed', '1', '--strip', '-o', png, png])
    .catch((error) => { if (error.code !== 98) throw error; });  // 98: the palette would not make it smaller
  await run('optipng', ['-quiet', '-o2', '-strip', 'all', png]);
}

const queue = jobs.values();
await Promise.all(Array.from({ length: availableParallelism() }, async () => {
  for (const job of queue) await draw(job);
}));
rmSync(scratch, { recursive: true });
console.log(`${jobs.length} pictures`);
