// The ways into battle, and the shield that keeps others out.
import { goods, icons, parchment, shield, star, stroke, sword } from './icons.mjs';

const line = 'stroke="$black" stroke-width="4"';
const small = (shape, x, y, size, turn = 0) => `<g transform="translate(${x} ${y}) rotate(${turn}) scale(${size}) translate(-64 -64)">${shape}</g>`;
const banner = (fill, turn) => `<g transform="rotate(${turn} 64 112)"><rect x="58" y="6" width="9" height="112" rx="4" fill="@wood" ${line}/><circle cx="62.5" cy="7" r="7" fill="@gold" ${line}/>
<path d="M67 16H112L100 36L112 56H67Z" fill="@${fill}" ${line}/><path d="M74 24H98" stroke="#fff" stroke-width="5" stroke-opacity=".5"/></g>`;
const arch = (x, y, w, h) => `<path d="M${x} ${y + h}V${y + w / 2}A${w / 2} ${w / 2} 0 0 1 ${x + w} ${y + w / 2}V${y + h}Z" fill="$dark"/>`;

const battle = {
  MatchBattle: small(sword(45) + sword(-45), 64, 64, 1) + small(shield('red', star(64, 64, 26)), 64, 66, 0.62),
  Campaign: parchment(stroke('M34 92Q44 70 62 74Q84 78 80 52', 'red', 5) + `<circle cx="34" cy="92" r="7" fill="@red" ${line}/>`) +
    `<rect x="76" y="18" width="7" height="40" rx="3" fill="@wood" ${line}/><path d="M83 20H114L106 31L114 42H83Z" fill="@red" ${line}/>`,
  WorldWar: `<circle cx="64" cy="64" r="54" fill="@sky" ${line}/><path d="M26 40Q44 22 62 30Q60 44 46 46Q50 62 36 66Q18 60 26 40ZM76 24Q102 30 108 54Q92 66 84 54Q70 52 76 24ZM62 74Q86 70 92 84Q82 108 66 112Q54 96 62 74Z" fill="@green" ${line}/>` +
    small(sword(45) + sword(-45), 64, 64, 0.66),
  Arena: `<path d="M6 44Q64 8 122 44V110Q64 122 6 110Z" fill="@sand" ${line}/><path d="M8 70Q64 46 120 70" fill="none" stroke="$bark" stroke-width="5"/>
${[14, 36, 80, 102].map((x, i) => arch(x, 50 - (i % 3 ? 8 : 0), 13, 16)).join('')}${[14, 34, 83, 103].map((x, i) => arch(x, 78 - (i % 3 ? 4 : 0), 13, 26)).join('')}${arch(54, 62, 22, 52)}${arch(58, 34, 13, 18)}`,
  BroWar: banner('blue', -24) + `<g transform="translate(128 0) scale(-1 1)">${banner('red', -24)}</g>` + small(goods.broCoin, 64, 84, 0.42),
  Expedition: `<path d="M64 22L122 112H6Z" fill="@paper" ${line}/><path d="M64 22L34 112H6ZM64 22L94 112H122Z" fill="@green" ${line}/><path d="M64 56L82 112H46Z" fill="$dark" ${line}/>
<rect x="61" y="2" width="6" height="24" rx="3" fill="@wood" ${line}/><path d="M67 4H94L86 12L94 20H67Z" fill="@red" ${line}/>`,
  Shield: shield('sky', stroke('M42 64L58 80L88 46', 'white', 11)),
};

export default { Battle: icons(battle) };
