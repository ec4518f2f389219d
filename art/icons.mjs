// Goods, menu buttons and signs: bold shapes on 128 x 128, made to be told apart at 40.
import { picture, points } from './kit.mjs';

const line = 'stroke="$black" stroke-width="4"';

export const coin = (x, y, size, metal, mark) => `<g transform="translate(${x} ${y}) scale(${size / 40})">
<circle r="40" fill="@${metal}" ${line}/><circle r="31" fill="@${metal}-0.12" stroke="$${metal}-0.35" stroke-width="4"/>${mark}</g>`;

export const tower = (fill) => `<path d="M-15 20V-4H-19V-20H-9V-13H-5V-20H5V-13H9V-20H19V-4H15V20H6V10Q0 3 -6 10V20Z" fill="${fill}"/>`;

export const log = (x, y) => `<circle cx="${x}" cy="${y}" r="20" fill="@bark" ${line}/><circle cx="${x}" cy="${y}" r="14.5" fill="@straw+0.2"/><circle cx="${x}" cy="${y}" r="8" fill="none" stroke="$wood" stroke-width="3.5"/><circle cx="${x}" cy="${y}" r="2" fill="$wood"/>`;

const hourglass = (frame, glass, sand, trim) => `
<path d="M36 24H92Q92 50 70 64Q92 78 92 104H36Q36 78 58 64Q36 50 36 24Z" fill="@${glass}" ${line}/>
<path d="M44 43H84Q79 53 64 63Q49 53 44 43Z" fill="@${sand}"/><path d="M64 58V90" stroke="$${sand}" stroke-width="5"/>
<path d="M41 103Q44 86 64 81Q84 86 87 103Z" fill="@${sand}"/>
<path d="M47 30Q47 42 54 49" fill="none" stroke="#fff" stroke-width="5" stroke-opacity=".8"/>
<rect x="24" y="10" width="80" height="17" rx="6" fill="@${frame}" ${line}/><rect x="24" y="101" width="80" height="17" rx="6" fill="@${frame}" ${line}/>
<path d="M34 15H94M34 106H94" stroke="$${trim}" stroke-width="3.5" stroke-opacity=".8"/>`;

export const gem = (x, y, size, hue) => `<g transform="translate(${x} ${y}) scale(${size / 50})">
<path d="M-32 -38H32L52 -10L0 46L-52 -10Z" fill="@${hue}" ${line}/>
<path d="M-32 -38L-20 -10L0 -38L20 -10L32 -38L52 -10H-52Z" fill="$${hue}+0.45"/>
<path d="M-52 -10L-32 -38L-20 -10ZM20 -10L32 -38L52 -10Z" fill="$${hue}+0.15"/><path d="M-20 -10L0 -38L20 -10Z" fill="$${hue}+0.75"/>
<path d="M-20 -10H20L0 46Z" fill="$${hue}+0.12"/><path d="M20 -10H52L0 46Z" fill="$${hue}-0.25"/></g>`;

// An open chest with its contents heaped up to be seen.
export const openChest = (inside, wood = 'wood', metal = 'gold') => `
<path d="M14 74V44Q14 12 64 12Q114 12 114 44V74Z" fill="@${wood}-0.25" ${line}/><path d="M26 74V46Q26 24 64 24Q102 24 102 46V74Z" fill="$black"/>
<path d="M35 20L37 32M93 20L91 32" stroke="$${metal}" stroke-width="9"/>
${inside}
<path d="M10 72H118V108Q118 116 110 116H18Q10 116 10 108Z" fill="@${wood}" ${line}/><path d="M14 94H114" stroke="$${wood}-0.35" stroke-width="4"/>
<path d="M20 72H36V116H20ZM92 72H108V116H92Z" fill="@${metal}" ${line}/>
<rect x="52" y="68" width="24" height="27" rx="5" fill="@${metal}+0.15" ${line}/><circle cx="64" cy="79" r="4.5" fill="$black"/><path d="M64 80V88" stroke="$black" stroke-width="4"/>`;

// The same, closed. The mark on its lid is 28 high.
export const closedChest = (wood = 'wood', metal = 'gold', mark = '') => `
<path d="M10 62V54Q10 16 64 16Q118 16 118 54V62Z" fill="@${wood}+0.12" ${line}/><path d="M14 48Q30 34 64 34Q98 34 114 48" fill="none" stroke="$${wood}-0.3" stroke-width="4"/>
<path d="M20 62V36Q26 27 36 22V62ZM108 62V36Q102 27 92 22V62Z" fill="@${metal}" ${line}/>
<path d="M10 62H118V108Q118 116 110 116H18Q10 116 10 108Z" fill="@${wood}" ${line}/><path d="M14 92H114" stroke="$${wood}-0.35" stroke-width="4"/>
<path d="M20 62H36V116H20ZM92 62H108V116H92Z" fill="@${metal}" ${line}/><rect x="7" y="56" width="114" height="12" rx="4" fill="@${metal}-0.08" ${line}/>
<rect x="50" y="54" width="28" height="32" rx="6" fill="@${metal}+0.15" ${line}/><circle cx="64" cy="67" r="5" fill="$black"/><path d="M64 68V78" stroke="$black" stroke-width="4.5"/>
<g transform="translate(64 36)">${mark}</g>`;

export const sword = (turn) => `<g transform="rotate(${turn} 64 64)">
<path d="M64 2L74 16V84H54V16Z" fill="@steel" ${line}/><path d="M64 14V82" stroke="$iron" stroke-width="4"/><path d="M59 18V82" stroke="#fff" stroke-width="4"/>
<rect x="38" y="82" width="52" height="12" rx="6" fill="@gold" ${line}/><rect x="57" y="94" width="14" height="20" fill="@leather" ${line}/><circle cx="64" cy="119" r="8" fill="@gold" ${line}/></g>`;

export const shield = (fill, inside) => `<path d="M64 10Q86 24 112 22Q116 88 64 119Q12 88 16 22Q42 24 64 10Z" fill="@gold" ${line}/>
<path d="M64 23Q84 34 102 33Q103 82 64 106Q25 82 26 33Q44 34 64 23Z" fill="@${fill}" ${line}/>${inside}`;

export const star = (x, y, size, fill = '@gold') => `<polygon points="${points(x, y, size, 5, size * 0.48)}" fill="${fill}" ${line}/>`;

const crown = `<path d="M22 94L12 38L40 60L64 20L88 60L116 38L106 94Z" fill="@gold" ${line}/><rect x="20" y="88" width="88" height="20" rx="6" fill="@gold-0.12" ${line}/>
<circle cx="12" cy="36" r="8" fill="@red" ${line}/><circle cx="64" cy="19" r="9" fill="@red" ${line}/><circle cx="116" cy="36" r="8" fill="@red" ${line}/>
<path d="M64 88L73 98L64 108L55 98Z" fill="@sky" ${line}/><circle cx="36" cy="98" r="5" fill="$red"/><circle cx="92" cy="98" r="5" fill="$red"/>`;

export const parchment = (inside) => `<path d="M28 20H96V108H28Z" fill="@paper" ${line}/>${inside}
<rect x="18" y="10" width="92" height="18" rx="9" fill="@straw" ${line}/><rect x="18" y="100" width="92" height="18" rx="9" fill="@straw" ${line}/>
<circle cx="24" cy="19" r="4" fill="$wood"/><circle cx="104" cy="19" r="4" fill="$wood"/><circle cx="24" cy="109" r="4" fill="$wood"/><circle cx="104" cy="109" r="4" fill="$wood"/>`;

const die = (turn, x, y, dots) => `<g transform="translate(${x} ${y}) rotate(${turn})"><rect x="-29" y="-29" width="58" height="58" rx="12" fill="@white" ${line}/>${
  dots.map(([dx, dy]) => `<circle cx="${dx * 15}" cy="${dy * 15}" r="6.5" fill="$red"/>`).join('')}</g>`;

export const gear = () => {
  let teeth = '';
  for (let i = 0; i < 8; ++i) teeth += `<rect x="52" y="8" width="24" height="30" rx="5" transform="rotate(${i * 45} 64 64)" fill="@steel" ${line}/>`;
  return `${teeth}<circle cx="64" cy="64" r="40" fill="@steel"/><circle cx="64" cy="64" r="38" fill="@steel"/><circle cx="64" cy="64" r="25" fill="@iron" ${line}/><circle cx="64" cy="64" r="13" fill="$black"/>`;
};

const bubble = (fill, d, dots) => `<path d="${d}" fill="@${fill}" ${line}/>${dots.map(([x, y]) => `<circle cx="${x}" cy="${y}" r="6" fill="$black"/>`).join('')}`;

const speaker = (sound) => `<path d="M12 46H34L66 18V110L34 82H12Z" fill="@gold" ${line}/><path d="M34 46V82" stroke="$black" stroke-width="4"/>${sound}`;

export const stroke = (d, fill, width) => `<path d="${d}" fill="none" stroke="$black" stroke-width="${width + 8}"/><path d="${d}" fill="none" stroke="$${fill}" stroke-width="${width}"/>`;

const arrow = (fill) => `<path d="M14 46H60V20L116 64L60 108V82H14Z" fill="@${fill}" ${line}/><path d="M22 54H68V38" fill="none" stroke="#fff" stroke-width="5" stroke-opacity=".5"/>`;

const disc = (fill, mark) => `<circle cx="64" cy="64" r="54" fill="@${fill}" ${line}/>${stroke(mark, 'white', 15)}`;

const leaves = (side) => [[20, 96, -50], [10, 76, -22], [9, 54, 4], [17, 34, 26], [32, 19, 50]].map(([x, y, turn]) => {
  const place = side < 0 ? `translate(${x + 8} ${y}) rotate(${turn})` : `translate(${120 - x} ${y}) rotate(${-turn})`;
  return `<path transform="${place}" d="M0 17Q-14 2 0 -18Q14 2 0 17Z" fill="@gold" ${line}/>`;
}).join('');

export const goods = {
  icon_money: coin(80, 78, 36, 'gold', '') + coin(52, 52, 42, 'gold', tower('$bark')),
  IconMaterial: `<g transform="translate(64 64) scale(1.36) translate(-64 -74)">${log(42, 92) + log(86, 92) + log(64, 54)}</g>`,
  Hourglass: hourglass('wood', 'white', 'gold', 'straw'),
  frozenHourglass: hourglass('blue', 'white', 'sky', 'white') + `<path d="M40 27V40M54 27V35M88 27V44M74 27V34" stroke="$sky+0.6" stroke-width="7"/>`,
  iconCiv: `<path d="M64 8L118 44H10Z" fill="@teal" ${line}/><circle cx="64" cy="31" r="7" fill="@gold" ${line}/><rect x="14" y="44" width="100" height="12" rx="3" fill="@white" ${line}/>
${[20, 54, 88].map((x) => `<rect x="${x}" y="56" width="20" height="42" fill="@white" ${line}/><path d="M${x + 7} 61V93M${x + 14} 61V93" stroke="$stone" stroke-width="3"/>`).join('')}
<rect x="14" y="96" width="100" height="11" rx="3" fill="@white" ${line}/><rect x="6" y="107" width="116" height="12" rx="3" fill="@teal" ${line}/>`,
  iconGem: gem(64, 60, 58, 'pink'),
  iconHouse: `<path d="M22 58H106V112H22Z" fill="@paper" ${line}/><path d="M84 14H100V46H84Z" fill="@stone" ${line}/><path d="M64 10L122 62L110 72L64 32L18 72L6 62Z" fill="@red" ${line}/>
<path d="M52 112V84Q52 72 64 72Q76 72 76 84V112Z" fill="@wood" ${line}/><rect x="30" y="76" width="14" height="16" fill="@sky" ${line}/><rect x="84" y="76" width="14" height="16" fill="@sky" ${line}/>`,
  stamina: `<path d="M74 6L24 72H56L46 122L104 50H70L88 6Z" fill="@orange" ${line}/><path d="M74 14L38 66" stroke="#fff" stroke-width="6" stroke-opacity=".6"/>`,
  broCoin: coin(64, 64, 56, 'steel', `<g fill="none"><circle cx="-8" r="12" stroke="$blue" stroke-width="7"/><circle cx="8" r="12" stroke="$blue-0.3" stroke-width="7"/></g>`),
  arenaCoin: coin(64, 64, 56, 'orange', `<path d="M-15 -15L15 15M15 -15L-15 15" stroke="$dark" stroke-width="7"/><path d="M-19 7L-7 19M19 7L7 19" stroke="$dark" stroke-width="5"/>`),
  sceptreK: `<g transform="rotate(38 64 64)"><rect x="57" y="42" width="14" height="80" rx="6" fill="@gold" ${line}/><path d="M57 66H71M57 104H71" stroke="$black" stroke-width="4"/><path d="M42 40L36 12L52 22L64 4L76 22L92 12L86 40Z" fill="@gold" ${line}/><circle cx="64" cy="42" r="17" fill="@red" ${line}/><circle cx="58" cy="36" r="5" fill="#fff" fill-opacity=".8"/></g>`,
  ChestGold: closedChest('red', 'gold', coin(0, -6, 22, 'gold', tower('$bark'))),
  ChestMaterial: closedChest('pine', 'steel', `<g transform="translate(0 -6)">${log(0, 0)}</g>`),
  ChestTimeSand: closedChest('blue', 'gold', `<path d="M-20 13Q-14 -18 0 -26Q14 -18 20 13Z" fill="@sand" ${line}/><path d="M-7 -8L0 -14M4 2L10 0" stroke="$white" stroke-width="4"/>`),
  ChestCiv: closedChest('teal', 'white', `<path d="M0 -26L22 -10H-22Z" fill="@gold" ${line}/>${[-16, -4, 8].map((x) => `<rect x="${x}" y="-10" width="8" height="22" fill="@white" ${line}/>`).join('')}`),
  ChestGem: closedChest('violet', 'steel', gem(0, -6, 26, 'pink')),
  TreasureChest: closedChest(),
  Lv: shield('blue', stroke('M40 62L64 42L88 62', 'white', 10) + stroke('M40 84L64 64L88 84', 'white', 10)),
  Honor: leaves(-1) + leaves(1) + star(64, 60, 33, '@blue') + stroke('M48 112Q64 104 80 112', 'gold', 7),
  medal: `<path d="M28 6H58L74 56L50 66Z" fill="@blue" ${line}/><path d="M100 6H70L54 56L78 66Z" fill="@red" ${line}/><circle cx="64" cy="84" r="36" fill="@gold" ${line}/><circle cx="64" cy="84" r="27" fill="@gold-0.12" stroke="$gold-0.35" stroke-width="4"/>${star(64, 85, 20, '@white')}`,
  IconHitpoint: `<path d="M64 114Q10 74 12 42Q16 14 40 14Q56 14 64 30Q72 14 88 14Q112 14 116 42Q118 74 64 114Z" fill="@red" ${line}/><path d="M26 46Q26 28 42 26" fill="none" stroke="#fff" stroke-width="8" stroke-opacity=".75"/>`,
  IconDamage: sword(45),
};

const menu = {
  BtnBattle: sword(45) + sword(-45),
  BtnShop: `<rect x="20" y="52" width="88" height="62" fill="@paper" ${line}/><rect x="30" y="62" width="30" height="28" fill="@sky" ${line}/><rect x="72" y="64" width="26" height="50" fill="@wood" ${line}/><circle cx="91" cy="90" r="3" fill="$gold"/>
${[0, 1, 2, 3, 4].map((i) => `<path d="M${22 + i * 17} 14H${39 + i * 16.6}L${30.5 + i * 22.4} 46A11.2 12 0 0 1 ${8 + i * 22.4} 46Z" fill="@${i % 2 ? 'white' : 'red'}" ${line}/>`).join('')}`,
  BtnCouncil: `<g transform="rotate(-38 64 50)"><rect x="58" y="52" width="13" height="66" rx="6" fill="@wood" ${line}/><rect x="34" y="24" width="60" height="34" rx="4" fill="@wood+0.1" ${line}/><path d="M44 24V58M84 24V58" stroke="$gold" stroke-width="7"/><rect x="24" y="20" width="14" height="42" rx="5" fill="@bark+0.1" ${line}/><rect x="90" y="20" width="14" height="42" rx="5" fill="@bark+0.1" ${line}/></g>
<path d="M10 106H70V118H10Z" fill="@bark+0.1" ${line}/><path d="M18 94H62V106H18Z" fill="@wood" ${line}/>`,
  BtnInventory: `<path d="M44 30Q44 8 64 8Q84 8 84 30" fill="none" stroke="$black" stroke-width="16"/><path d="M44 30Q44 8 64 8Q84 8 84 30" fill="none" stroke="$leather" stroke-width="8"/>
<path d="M10 70H26V108H18Q10 108 10 100ZM118 70H102V108H110Q118 108 118 100Z" fill="@leather-0.15" ${line}/>
<path d="M22 62Q22 24 64 24Q106 24 106 62V106Q106 118 94 118H34Q22 118 22 106Z" fill="@leather+0.06" ${line}/>
<path d="M22 60Q22 24 64 24Q106 24 106 60Q104 72 64 72Q24 72 22 60Z" fill="@leather+0.25" ${line}/><path d="M36 84H92V110H36Z" fill="@leather-0.12" ${line}/>
<rect x="55" y="62" width="18" height="26" rx="4" fill="@gold" ${line}/><path d="M64 71V79" stroke="$black" stroke-width="4"/>`,
  BtnMission: parchment(stroke('M38 45L44 51L54 39', 'green', 6) + stroke('M38 71L44 77L54 65', 'green', 6) + `<path d="M64 46H86M64 72H86" stroke="$bark" stroke-width="7"/>`),
  BtnCasino: die(-14, 44, 46, [[-1, -1], [1, 1], [0, 0], [-1, 1], [1, -1]]) + die(12, 84, 84, [[-1, -1], [1, 1], [0, 0]]),
  BtnRank: `<path d="M32 24H14Q12 58 42 62M96 24H114Q116 58 86 62" fill="none" stroke="$black" stroke-width="17"/><path d="M32 24H14Q12 58 42 62M96 24H114Q116 58 86 62" fill="none" stroke="$gold-0.1" stroke-width="9"/>
<path d="M28 10H100Q100 78 64 80Q28 78 28 10Z" fill="@gold" ${line}/><path d="M56 78H72V98H56Z" fill="@gold-0.12" ${line}/><path d="M36 98H92V118H36Z" fill="@bark+0.1" ${line}/>${star(64, 40, 20, '@white')}<path d="M38 20Q38 46 46 60" fill="none" stroke="#fff" stroke-width="5" stroke-opacity=".7"/>`,
  BtnMsg: `<rect x="10" y="26" width="108" height="80" rx="6" fill="@white" ${line}/><path d="M12 102L50 64M116 102L78 64" stroke="$black" stroke-width="4"/><path d="M12 30L64 76L116 30Q114 26 110 26H18Q14 26 12 30Z" fill="@paper" ${line}/><circle cx="64" cy="72" r="16" fill="@red" ${line}/><circle cx="64" cy="72" r="7" fill="none" stroke="$red+0.5" stroke-width="4"/>`,
  Setting: gear(),
  BtnMajesty: crown,
  BtnRegister: `<path d="M10 114Q10 74 52 74Q94 74 94 114Z" fill="@blue" ${line}/><circle cx="52" cy="44" r="29" fill="@skin" ${line}/><path d="M22 42Q20 12 52 12Q84 12 82 42Q72 28 52 28Q32 28 22 42Z" fill="@bark" ${line}/>
<path d="M88 62H104V78H120V94H104V110H88V94H72V78H88Z" fill="@green" ${line}/>`,
  Chat: bubble('sky', 'M52 40H108Q120 40 120 52V84Q120 96 108 96H106L108 116L84 96H52Q40 96 40 84V52Q40 40 52 40Z', []) +
    bubble('white', 'M20 12H76Q88 12 88 24V56Q88 68 76 68H46L22 88L24 68H20Q8 68 8 56V24Q8 12 20 12Z', [[28, 40], [48, 40], [68, 40]]),
  BtnInfo: `<circle cx="64" cy="64" r="54" fill="@blue" ${line}/>${stroke('M64 62V94', 'white', 13)}<circle cx="64" cy="36" r="10" fill="$white" ${line}/>`,
  BtnMove: `<path d="M64 6L88 34H74V54H94V40L122 64L94 88V74H74V94H88L64 122L40 94H54V74H34V88L6 64L34 40V54H54V34H40Z" fill="@gold" ${line}/>`,
  BtnAlchemy: `<path d="M50 12H78V48L112 100Q118 118 100 118H28Q10 118 16 100L50 48Z" fill="@white" ${line}/><path d="M38 76H90L105 100Q110 111 98 111H30Q18 111 23 100Z" fill="@violet"/>
<circle cx="54" cy="92" r="7" fill="$violet+0.5"/><circle cx="76" cy="98" r="5" fill="$violet+0.5"/><circle cx="70" cy="62" r="5" fill="$violet+0.3"/><rect x="42" y="6" width="44" height="13" rx="6" fill="@wood" ${line}/>`,
};

const signs = {
  'button-ok': disc('green', 'M38 66L56 84L90 46'),
  'button-no': disc('red', 'M44 44L84 84M84 44L44 84'),
  close: stroke('M30 30L98 98M98 30L30 98', 'white', 18),
  lock: `<path d="M36 60V40Q36 12 64 12Q92 12 92 40V60" fill="none" stroke="$black" stroke-width="22"/><path d="M36 60V40Q36 12 64 12Q92 12 92 40V60" fill="none" stroke="$steel" stroke-width="13"/><rect x="20" y="54" width="88" height="64" rx="12" fill="@gold" ${line}/><circle cx="64" cy="80" r="10" fill="$black"/><path d="M64 82V100" stroke="$black" stroke-width="9"/>`,
  hand: `<g transform="rotate(-18 64 64)"><path d="M44 18Q44 6 55 6Q66 6 66 18V54L70 46Q80 42 84 52Q94 46 98 58Q110 54 110 68V88Q110 122 78 122H68Q50 122 40 104L22 78Q16 66 26 62Q34 60 44 72Z" fill="@white" ${line}/><path d="M66 56V70M84 56V72M98 62V74" stroke="$black" stroke-width="4" fill="none"/></g>`,
  star: star(64, 68, 60) + `<path d="M60 24L50 50L28 54" fill="none" stroke="#fff" stroke-width="6" stroke-opacity=".6"/>`,
  arrow: arrow('gold'),
  'arrow green': arrow('green'),
  upIcon: `<g transform="rotate(-90 64 64)">${arrow('green')}</g>`,
  musicOn: speaker(stroke('M82 46Q94 64 82 82', 'white', 8) + stroke('M97 30Q120 64 97 98', 'white', 8)),
  musicOff: speaker(stroke('M84 48L114 80M114 48L84 80', 'red', 10)),
};

// The owl of the palisade, with feet, and eyes of its own.
const owl = (eyes) => `<path d="M106 66Q98 34 106 14L124 28Q144 20 164 28L182 14Q190 34 182 66Q188 112 144 116Q100 112 106 66Z" fill="@leather" ${line}/>
<path d="M122 88Q144 70 166 88Q166 108 144 110Q122 108 122 88Z" fill="$straw"/><path d="M132 90l6 6l6 -6l6 6l6 -6M138 101l6 5l6 -5" fill="none" stroke="$leather" stroke-width="3"/>
<path d="M106 62Q92 84 108 108Q122 100 120 78ZM182 62Q196 84 180 108Q166 100 168 78Z" fill="@bark" ${line}/>
<circle cx="126" cy="52" r="17" fill="$paper" ${line}/><circle cx="162" cy="52" r="17" fill="$paper" ${line}/>${eyes}
<path d="M137 60H151L144 73Z" fill="@gold" ${line}/><path d="M128 116v8M136 116v8M152 116v8M160 116v8" stroke="$gold" stroke-width="6"/>`;

// It sleeps: what a list shows that has nothing to show yet.
const asleep = picture(288, 192, `${[0, 1, 2, 3, 4, 5, 6, 7].map((i) => `<path d="M${24 + i * 30} 182V${118 + ((i * 5) % 3) * 7}l15 -22l15 22V182Z" fill="@wood${i % 2 ? '' : '-0.1'}" ${line}/>`).join('')}
<path d="M14 156H274" stroke="$black" stroke-width="20"/><path d="M14 156H274" stroke="$wood-0.3" stroke-width="13"/><path d="M14 152H274" stroke="$wood+0.1" stroke-width="3"/>
${owl('<path d="M115 53Q126 63 137 53M151 53Q162 63 173 53" fill="none" stroke="$black" stroke-width="4.5"/>')}
<path d="M204 50h16l-16 18h16M232 16h22l-22 24h22" fill="none" stroke="$slate" stroke-width="6"/>`, { line: 4, shine: 0 });

// It is awake, and guides new players.
const eye = (x) => `<circle cx="${x}" cy="52" r="11" fill="$gold"/><circle cx="${x}" cy="52" r="7" fill="$black"/><circle cx="${x + 3}" cy="48" r="2.6" fill="#fff"/>`;
const awake = picture(112, 128, `<g transform="translate(-88 -4)">${owl(eye(128) + eye(160))}</g>`, { line: 4, shine: 0 });

export const icons = (shapes) => Object.fromEntries(Object.entries(shapes).map(([name, shape]) => [name, picture(128, 128, `<g transform="translate(64 64) scale(.92) translate(-64 -64)">${shape}</g>`, { line: 4, shine: 0 })]));

export default { Goods: icons(goods), Menu: icons(menu), Signs: { ...icons(signs), asleep, awake } };
