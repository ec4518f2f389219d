// What the shop sells and nobody keeps: boosts that work at once, and palaces. A sign at the corner tells what
// happens to the good behind it.
import { goods, icons, parchment, stroke, sword } from './icons.mjs';

const line = 'stroke="$black" stroke-width="4"';
const small = (shape, x, y, size) => `<g transform="translate(${x} ${y}) scale(${size}) translate(-64 -64)">${shape}</g>`;
const sign = (fill, mark) => `<circle cx="96" cy="94" r="28" fill="@${fill}" ${line}/>${mark}`;
const words = (text) => sign('red', `<text x="96" y="106" text-anchor="middle" font-family="Noto Sans" font-weight="800" font-size="${text.length > 1 ? 32 : 38}" fill="#fff">${text}</text>`);
const boosted = (shape, mark) => small(shape, 56, 56, 0.86) + mark;

const more = sign('green', `<path d="M96 78V110M80 94H112" stroke="#fff" stroke-width="9"/>`);
const clock = (fill) => sign(fill, `<circle cx="96" cy="94" r="20" fill="$white"/><path d="M96 80V95L106 101" fill="none" stroke="$black" stroke-width="6"/>`);
const endless = sign('blue', `<path d="M96 94Q88 83 82 85Q76 88 76 94Q76 100 82 103Q88 105 96 94Q104 83 110 85Q116 88 116 94Q116 100 110 103Q104 105 96 94Z" fill="none" stroke="#fff" stroke-width="6"/>`);
const less = (fill) => sign(fill, `<path d="M82 84L96 96L110 84M82 97L96 109L110 97" fill="none" stroke="#fff" stroke-width="7"/>`);

const scroll = (fill) => parchment(stroke('M42 46H86M42 64H86M42 82H70', fill, 5));
const march = small(sword(45), 64, 64, 1) + small(goods.Hourglass, 56, 60, 0.62);
const palace = `<path d="M14 56H114V116H14Z" fill="@paper" ${line}/><path d="M6 60L64 14L122 60Z" fill="@red" ${line}/><path d="M64 14V2L84 8L64 14" fill="@gold" ${line}/>
<path d="M48 116V86Q48 72 64 72Q80 72 80 86V116Z" fill="@wood" ${line}/><path d="M24 72H38V94H24ZM90 72H104V94H90Z" fill="@sky" ${line}/>`;

const items = {
  StaminaLimit: boosted(goods.stamina, more),
  StaminaUnlimited: boosted(goods.stamina, endless),
  DoubleLoot: boosted(goods.TreasureChest, more),
  DoubleGold: boosted(goods.icon_money, words('×2')),
  DoubleMaterial: boosted(goods.IconMaterial, words('×2')),
  ReduceBuildingTime: boosted(goods.iconHouse, clock('green')),
  ReduceScrollTime: boosted(scroll('bark'), clock('green')),
  ReduceScrollTime2: boosted(scroll('violet'), clock('violet')),
  ReduceWWTS: boosted(march, less('green')),
  ReduceWWTS2: boosted(march, less('violet')),
};
for (const level of [5, 7, 9]) items[`PalacePkgLv${level}`] = boosted(palace, words(String(level)));

export default { Shop: icons(items) };
