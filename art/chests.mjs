// What can be opened: each kind in a colour of its own, closed and, with "Open", as it is when somebody has done so.
import { closedChest, coin, gem, icons, openChest, star } from './icons.mjs';

const line = 'stroke="$black" stroke-width="3"';
const mark = (d, fill = 'white') => `<path d="${d}" fill="@${fill}" ${line}/>`;

// Wood, metal, and the mark on the lid.
const kinds = {
  TreasureChest: ['wood', 'gold'],
  matchChest: ['red', 'gold', mark('M0 -16L5 -10V3H11V8H3V15H-3V8H-11V3H-5V-10Z')],
  campaignChest: ['blue', 'gold', mark('M-9 14V-14H-4L12 -7L-4 1V14Z')],
  worldWarChest: ['pine', 'gold', mark('M-13 13V-6H-7V-11H-2V-6H2V-11H7V-6H13V13H4V4H-4V13Z')],
  shareChest: ['sky', 'gold', mark('M0 13Q-16 0 -12 -8Q-7 -14 0 -6Q7 -14 12 -8Q16 0 0 13Z', 'red')],
  vipChest: ['violet', 'gold', mark('M-14 11L-16 -9L-7 -1L0 -13L7 -1L16 -9L14 11Z', 'gold')],
  specialChest: ['gold', 'red', star(0, 1, 15, '@white')],
  staminaChest: ['orange', 'steel', mark('M4 -15L-10 3H-2L-5 15L10 -4H2L7 -15Z', 'white')],
  dailyChest: ['teal', 'gold', mark('M-13 0L-7 -6L-2 0L8 -11L14 -5L-2 12Z')],
  arenaChest: ['iron', 'orange', mark('M-11 -13H11V-4Q11 4 3 5V9H8V14H-8V9H-3V5Q-11 4 -11 -4Z', 'orange')],
  expeditionChest: ['leather', 'steel', mark('M0 -15L5 -3L15 0L5 4L0 14L-5 4L-15 0L-5 -3Z')],
  honorChest: ['pink', 'gold', star(0, 1, 15, '@white')],
  kingBox: ['dark', 'gold', mark('M-14 11L-16 -9L-7 -1L0 -13L7 -1L16 -9L14 11Z', 'gold')],
  scrollBox: ['straw', 'wood', mark('M-12 -10H12V10H-12Z') + '<path d="M-7 -4H7M-7 3H5" stroke="$bark" stroke-width="3"/>'],
};

const treasure = coin(34, 60, 20, 'gold', '') + gem(90, 54, 26, 'sky') + coin(62, 48, 22, 'gold', '');

const chests = {};
for (const [name, [wood, metal, sign]] of Object.entries(kinds)) {
  if (name !== 'TreasureChest') chests[name] = closedChest(wood, metal, sign);
  chests[`${name}Open`] = openChest(treasure, wood, metal);
}

export default { Chests: icons(chests) };
