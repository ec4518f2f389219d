// What is needed on the real-time map: the way to it, its items and weapons, and what places bring.
import { icons, parchment, star, sword } from './icons.mjs';

const line = 'stroke="$black" stroke-width="4"';
const small = (shape, x, y, size, turn = 0) => `<g transform="translate(${x} ${y}) rotate(${turn}) scale(${size}) translate(-64 -64)">${shape}</g>`;
const more = `<path d="M96 124V98H80L103 70L126 98H110V124Z" fill="@green" ${line}/>`;
const pin = (x, y, fill) => `<path d="M${x} ${y + 22}Q${x - 14} ${y + 4} ${x - 12} ${y - 4}A12 12 0 0 1 ${x + 12} ${y - 4}Q${x + 14} ${y + 4} ${x} ${y + 22}Z" fill="@${fill}" ${line}/><circle cx="${x}" cy="${y - 4}" r="4" fill="#fff"/>`;
const falling = (fill, mark) => `<g transform="rotate(-38 64 64)"><path d="M44 100L34 124H94L84 100Z" fill="@iron" ${line}/><path d="M64 96V124" stroke="$black" stroke-width="4"/>
<path d="M64 4Q98 30 96 66Q94 92 80 106H48Q34 92 32 66Q30 30 64 4Z" fill="@${fill}" ${line}/><path d="M44 40Q50 24 60 17" fill="none" stroke="#fff" stroke-width="6" stroke-opacity=".55"/>${mark}</g>`;
const ray = (turn) => `<path transform="rotate(${turn} 64 66)" d="M57 55A13 13 0 0 1 71 55L77 44A26 26 0 0 0 51 44Z" fill="$black"/>`;

const arena = {
  ArenaList: parchment(`<path d="M36 50Q46 38 58 44Q56 58 46 64Q36 60 36 50ZM66 62Q82 54 92 66Q88 84 74 90Q62 78 66 62Z" fill="@green" ${line}/>`) +
    pin(46, 44, 'blue') + pin(80, 66, 'red') + small(`<path d="M22 94L12 38L40 60L64 20L88 60L116 38L106 94Z" fill="@gold" ${line}/>`, 70, 32, 0.36),
  accelerate: `<path d="M10 28L58 64L10 100V76L28 64L10 52Z" fill="@gold" ${line}/><path d="M46 22L112 64L46 106V78L70 64L46 50Z" fill="@orange" ${line}/>
<path d="M56 38L92 62" stroke="#fff" stroke-width="5" stroke-opacity=".55"/>`,
  bomb: `<path d="M84 42Q100 20 114 30" fill="none" stroke="$bark" stroke-width="7"/>${star(114, 28, 14, '@orange')}<circle cx="56" cy="74" r="46" fill="@iron-0.25" ${line}/>
<rect x="70" y="28" width="26" height="20" rx="5" transform="rotate(42 83 38)" fill="@steel" ${line}/><path d="M26 66Q30 48 46 42" fill="none" stroke="#fff" stroke-width="7" stroke-opacity=".55"/>`,
  bigBomb: falling('green', `<path d="M33 56H95" stroke="$gold" stroke-width="10"/>`),
  nuke: falling('gold', `<circle cx="64" cy="66" r="6" fill="$black"/>${ray(0)}${ray(120)}${ray(240)}`),
  bio: `<path d="M48 10H80V46L112 100Q116 118 100 118H28Q12 118 16 100L48 46Z" fill="@sky+0.4" ${line}/><path d="M38 74H90L104 99Q106 110 98 110H30Q22 110 24 99Z" fill="@green" ${line}/>
<circle cx="52" cy="92" r="7" fill="$white"/><circle cx="74" cy="86" r="5" fill="$white"/><circle cx="78" cy="101" r="4" fill="$white"/><rect x="42" y="6" width="44" height="13" rx="6" fill="@bark" ${line}/>`,
  atkBonus: small(sword(38), 54, 60, 0.9) + more,
  hpBonus: `<path d="M58 108Q8 74 12 42Q18 16 40 20Q52 22 58 36Q64 22 76 20Q98 16 104 42Q108 74 58 108Z" fill="@red" ${line}/><path d="M24 46Q26 32 38 31" fill="none" stroke="#fff" stroke-width="6" stroke-opacity=".6"/>${more}`,
};

export default { Arena: icons(arena) };
