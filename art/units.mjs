// The soldiers and machines of all ages.
import { picture, points } from './kit.mjs';

const line = 'stroke="$black" stroke-width="3.4"';
const thin = 'stroke="$black" stroke-opacity=".45" stroke-width="2.2" fill="none"';

export const rod = (x1, y1, x2, y2, fill, width) => `<path d="M${x1} ${y1}L${x2} ${y2}" stroke="$black" stroke-width="${width + 6}"/><path d="M${x1} ${y1}L${x2} ${y2}" stroke="$${fill}" stroke-width="${width}"/>`;
export const arm = (d, coat) => `<path d="${d}" fill="none" stroke="$black" stroke-width="17"/><path d="${d}" fill="none" stroke="$${coat}" stroke-width="10.5"/>`;
export const hand = (x, y) => `<circle cx="${x}" cy="${y}" r="6" fill="@skin" ${line}/>`;
export const turned = (angle, x, y, shapes) => `<g transform="translate(${x} ${y}) rotate(${angle})">${shapes}</g>`;

// A soldier of 128 x 128 who looks at you. `back` is drawn behind him, `front` before him.
export function soldier({ coat, legs = 'dark', trim = 'leather', chest = '', hat, back = '', front, face = 'skin' }) {
  return `${back}<path d="M47 92H62V117H42Q42 111 48 110ZM66 92H81V110Q87 111 87 117H66Z" fill="@${legs}" ${line}/>
<path d="M44 68Q45 58 64 58Q83 58 84 68L87 99Q64 107 41 99Z" fill="@${coat}" ${line}/>${chest}<path d="M42 92Q64 99 86 92" fill="none" stroke="$black" stroke-width="9"/><path d="M43 92Q64 99 85 92" fill="none" stroke="$${trim}" stroke-width="4"/>
<circle cx="64" cy="40" r="23" fill="@${face}" ${line}/><ellipse cx="56" cy="43" rx="2.8" ry="3.8" fill="$black"/><ellipse cx="72" cy="43" rx="2.8" ry="3.8" fill="$black"/><path d="M59 53Q64 56 69 53" stroke="$bark" stroke-width="2.4" fill="none"/>${hat}${front}`;
}

const bow = (x, y, size, wood) => `<g transform="translate(${x} ${y}) scale(${size})"><path d="M-6 -44L-6 44" stroke="$white" stroke-width="2"/><path d="M-6 -44Q26 -24 18 0Q26 24 -6 44" fill="none" stroke="$black" stroke-width="11"/><path d="M-6 -44Q26 -24 18 0Q26 24 -6 44" fill="none" stroke="$${wood}" stroke-width="5"/></g>`;
export const hood = (fill) => `<path d="M38 52Q34 14 64 13Q94 14 90 52Q84 50 83 40Q80 27 64 27Q48 27 45 40Q44 50 38 52Z" fill="@${fill}" ${line}/>`;
const kettle = (fill) => `<path d="M43 31Q43 12 64 11Q85 12 85 31Z" fill="@${fill}" ${line}/><path d="M32 34Q40 27 64 27Q88 27 96 34Q90 39 64 37Q38 39 32 34Z" fill="@${fill}" ${line}/>`;
const morion = (fill, plume) => `${plume ? `<path d="M64 12Q80 -4 98 12Q94 28 80 22Q74 16 64 12Z" fill="@${plume}" ${line}/>` : ''}<path d="M41 32Q42 13 64 12Q86 13 87 32Z" fill="@${fill}" ${line}/><path d="M48 18Q64 -3 80 18Q64 9 48 18Z" fill="@${fill}+0.1" ${line}/><path d="M26 24Q40 34 64 34Q88 34 102 24Q94 41 64 41Q34 41 26 24Z" fill="@${fill}" ${line}/>`;
const helmet = (fill) => `<path d="M39 42Q37 12 64 11Q91 12 89 42Q80 34 64 34Q48 34 39 42Z" fill="@${fill}" ${line}/>`;
const round = (x, y, r, fill, boss) => `<circle cx="${x}" cy="${y}" r="${r}" fill="@steel" ${line}/><circle cx="${x}" cy="${y}" r="${r - 6}" fill="@${fill}" ${line}/><circle cx="${x}" cy="${y}" r="${r * 0.28}" fill="@${boss}" ${line}/>`;
const straps = '<path d="M47 63L82 92M81 63L46 92" stroke="$white" stroke-width="5"/>';

// Long guns lie along x: the butt at the left, the muzzle at the right, the hands at 0.
const gun = (length, wood = 'wood') => `<path d="M-36 -5L-8 -5L-4 5L-32 12Q-40 10 -36 -5Z" fill="@${wood}" ${line}/><rect x="-8" y="-5" width="${length * 0.62}" height="8" rx="3" fill="@${wood}" ${line}/><rect x="-4" y="-7" width="${length}" height="5.5" rx="2" fill="@steel" ${line}/><path d="M-7 4Q-3 11 2 4" ${thin}/>`;
const modernGun = `<path d="M-34 -6H-12V6L-32 11Z" fill="@dark" ${line}/><rect x="-14" y="-8" width="40" height="13" rx="2" fill="@iron" ${line}/><path d="M2 5H13L17 22H6Z" fill="@dark" ${line}/><path d="M-9 5H-1L-4 17H-12Z" fill="@dark" ${line}/><rect x="25" y="-5" width="24" height="6" rx="2" fill="@dark" ${line}/><rect x="-6" y="-14" width="18" height="6" rx="2" fill="@dark" ${line}/>`;

export const wheel = (x, y, r, fill = 'wood', spokes = 8) => `<circle cx="${x}" cy="${y}" r="${r}" fill="$dark" ${line}/><circle cx="${x}" cy="${y}" r="${r - 3.5}" fill="none" stroke="$${fill}" stroke-width="5"/>${
  Array.from({ length: spokes / 2 }, (_, i) => `<path d="M${x - r + 4} ${y}H${x + r - 4}" transform="rotate(${(i * 360) / spokes} ${x} ${y})" stroke="$${fill}" stroke-width="3.4"/>`).join('')}<circle cx="${x}" cy="${y}" r="${r * 0.24}" fill="@gold" ${line}/>`;

// A horse that runs to the right, with its saddle at (62, 62).
const horse = (coat, cloth) => `<path d="M30 66Q12 68 10 92Q22 88 26 78" fill="@bark" ${line}/>
${['M38 82L28 100L34 118', 'M50 84L50 102L42 118', 'M84 82L94 98L88 116', 'M92 78L108 90L112 108'].map((d) => `<path d="${d}" fill="none" stroke="$black" stroke-width="15"/><path d="${d}" fill="none" stroke="$${coat}-0.1" stroke-width="8.5"/>`).join('')}
<path d="M28 74Q28 60 46 62Q66 66 80 58Q84 36 98 30L101 20L108 29Q122 36 124 48Q122 56 114 54Q106 52 104 54Q104 76 92 86Q64 94 42 88Q28 86 28 74Z" fill="@${coat}" ${line}/>
<path d="M98 28Q82 34 78 58Q86 58 90 50Q96 42 101 34Z" fill="@bark" ${line}/><circle cx="108" cy="40" r="2.6" fill="$black"/>
<path d="M46 62Q62 66 78 60L80 86Q62 92 46 88Z" fill="@${cloth}" ${line}/>`;

const waves = '<path d="M6 104Q16 94 26 104Q36 112 46 104Q56 94 66 104Q76 112 86 104Q96 94 106 104Q114 110 122 104V116Q122 122 116 122H12Q6 122 6 116Z" fill="@blue+0.1" stroke="$black" stroke-width="3.4"/><path d="M18 114Q26 108 34 114M54 115Q62 109 70 115M92 114Q100 108 108 114" stroke="$white" stroke-width="3.4" fill="none"/>';
const sail = (x, y, w, h, fill = 'white') => `<path d="M${x} ${y}H${x + w}Q${x + w + 9} ${y + h / 2} ${x + w} ${y + h}H${x}Q${x + 8} ${y + h / 2} ${x} ${y}Z" fill="@${fill}" ${line}/>`;

const drawings = {
  Archer: soldier({
    coat: 'green', hat: `${hood('pine')}<path d="M84 18L106 4L94 26Z" fill="@red" ${line}/>`,
    front: `${arm('M46 70L30 80', 'green')}${arm('M82 70L96 76', 'green')}${bow(100, 74, 0.92, 'wood')}${rod(40, 78, 112, 74, 'straw', 2.5)}<path d="M110 66L124 73L111 81Z" fill="@steel" ${line}/>${hand(34, 79)}${hand(106, 74)}`,
  }),
  Crossbowman: soldier({
    coat: 'blue', trim: 'gold', hat: kettle('steel'),
    front: `${arm('M46 70L36 86', 'blue')}${arm('M82 70L92 84', 'blue')}${turned(-14, 68, 84, `<rect x="-36" y="-5" width="76" height="10" rx="4" fill="@wood" ${line}/><path d="M26 -32Q44 -16 41 0Q44 16 26 32" fill="none" stroke="$black" stroke-width="12"/><path d="M26 -32Q44 -16 41 0Q44 16 26 32" fill="none" stroke="$steel" stroke-width="5.5"/><path d="M26 -32L0 0L26 32" fill="none" stroke="$white" stroke-width="2.2"/>`)}${hand(42, 91)}${hand(82, 82)}`,
  }),
  Longbowman: soldier({
    coat: 'red', trim: 'gold', hat: hood('blue'),
    back: `${turned(-32, 34, 56, `<rect x="-8" y="-22" width="16" height="46" rx="5" fill="@leather" ${line}/><path d="M-5 -22V-36M0 -22V-39M5 -22V-36" stroke="$black" stroke-width="6"/><path d="M-5 -22V-36M0 -22V-39M5 -22V-36" stroke="$white" stroke-width="2.5"/>`)}`,
    front: `${arm('M46 70L34 84', 'red')}${arm('M82 70L98 72', 'red')}${bow(100, 62, 1.2, 'straw')}${hand(34, 86)}${hand(112, 68)}`,
  }),
  Arquebusier: soldier({
    coat: 'orange', legs: 'bark', hat: morion('steel'), chest: '<path d="M47 64L82 92" stroke="$bark" stroke-width="6"/><circle cx="57" cy="74" r="4" fill="$gold"/><circle cx="69" cy="83" r="4" fill="$gold"/>',
    front: `${rod(100, 84, 100, 118, 'bark', 4)}${arm('M46 70L38 84', 'orange')}${arm('M82 70L88 80', 'orange')}${turned(-10, 64, 82, gun(62))}${hand(42, 89)}${hand(84, 80)}`,
  }),
  Musketman: soldier({
    coat: 'blue', legs: 'white', chest: straps,
    hat: `<path d="M42 30Q40 16 64 15Q88 16 86 30Z" fill="@dark+0.1" ${line}/><path d="M24 22Q40 32 64 20Q88 32 104 22Q100 42 64 37Q28 42 24 22Z" fill="@dark+0.12" ${line}/><path d="M29 27Q44 34 64 25Q84 34 99 27" fill="none" stroke="$gold" stroke-width="3"/>`,
    front: `${turned(-90, 98, 82, gun(64))}<path d="M97 20V4" stroke="$black" stroke-width="7"/><path d="M97 20V4" stroke="$steel" stroke-width="3"/>${arm('M46 70L36 86', 'blue')}${arm('M82 70L94 86', 'blue')}${hand(36, 89)}${hand(97, 86)}`,
  }),
  Rifleman: soldier({
    coat: '#b79a5e', legs: '#8d7443', chest: '<path d="M47 64L82 92" stroke="$bark" stroke-width="5"/>',
    hat: `<path d="M43 30Q43 10 64 10Q85 10 85 30Z" fill="@#b79a5e" ${line}/><path d="M43 28H85" stroke="$bark" stroke-width="6"/><path d="M28 33Q44 26 64 27Q84 26 100 33Q90 40 64 38Q38 40 28 33Z" fill="@#b79a5e" ${line}/>`,
    front: `${arm('M46 70L36 82', '#b79a5e')}${arm('M82 70L88 76', '#b79a5e')}${turned(-32, 64, 82, gun(60, 'bark'))}${hand(40, 93)}${hand(84, 70)}`,
  }),
  ModernLight: soldier({
    coat: '#6d7f4c', legs: '#5d6c42', trim: 'dark', chest: '<path d="M49 66H79V90H49Z" fill="$#4f5d39"/><path d="M53 78H62V88H53ZM66 78H75V88H66Z" fill="$#6d7f4c"/>',
    hat: `${helmet('#6d7f4c')}<path d="M46 24Q52 17 60 21Q58 29 50 29ZM70 17Q80 18 81 27Q74 28 70 17Z" fill="$#4f5d39"/><path d="M42 34Q64 24 86 34" stroke="$black" stroke-width="8" fill="none"/><path d="M46 33Q64 25 82 33" stroke="$sky" stroke-width="4" fill="none"/>`,
    front: `${arm('M46 70L36 84', '#6d7f4c')}${arm('M82 70L92 80', '#6d7f4c')}${turned(-12, 66, 84, modernGun)}${hand(52, 94)}${hand(86, 82)}`,
  }),
  Swordsman: soldier({
    coat: 'steel', legs: 'iron', chest: '<path d="M64 60V92" stroke="$iron" stroke-width="3"/>', hat: `${helmet('steel')}<path d="M60 30H68V48H60Z" fill="@steel" ${line}/><path d="M64 12V30" ${thin}/>`,
    front: `${arm('M82 70L97 78', 'steel')}${turned(14, 100, 76, `<path d="M0 -66L8 -54V-8H-8V-54Z" fill="@steel+0.2" ${line}/><path d="M0 -56V-10" stroke="$iron" stroke-width="2.6"/><rect x="-17" y="-10" width="34" height="8" rx="4" fill="@gold" ${line}/><rect x="-4" y="-2" width="8" height="16" fill="@leather" ${line}/>`)}${hand(99, 80)}
<path d="M14 62Q32 66 50 62Q52 96 32 112Q12 96 14 62Z" fill="@gold" ${line}/><path d="M20 69Q32 71 44 69Q45 92 32 103Q19 92 20 69Z" fill="@red" ${line}/><path d="M22 90L32 78L42 90" fill="none" stroke="$white" stroke-width="5"/>`,
  }),
  Spearman: soldier({
    coat: 'leather', trim: 'gold', hat: `${helmet('gold')}<path d="M58 12Q64 -4 70 12V28H58Z" fill="@red" ${line}/>`,
    front: `${rod(100, 118, 100, 24, 'wood', 5)}<path d="M100 0L110 20L100 32L90 20Z" fill="@steel" ${line}/>${arm('M82 70L97 78', 'leather')}${hand(100, 78)}${round(34, 84, 25, 'blue', 'gold')}`,
  }),
  Pikeman: soldier({
    coat: 'steel', legs: 'red', trim: 'gold', chest: '<path d="M64 60V91M50 66Q64 74 78 66" stroke="$iron" stroke-width="3" fill="none"/>', hat: morion('steel', ''),
    front: `${rod(104, 118, 104, 8, 'wood', 5)}<path d="M104 -6L110 7V14H98V6Z" fill="@steel" ${line}/><path d="M107 14Q122 6 124 18Q126 32 116 38Q114 30 107 30Z" fill="@steel" ${line}/><path d="M101 16L88 22L101 30Z" fill="@steel" ${line}/>${arm('M46 70L36 84', 'red')}${arm('M82 70L100 78', 'red')}${hand(35, 88)}${hand(104, 80)}`,
  }),
  Grenadier: soldier({
    coat: 'red', legs: 'white', chest: straps,
    hat: `<path d="M42 32Q42 2 64 -2Q86 2 86 32Q64 24 42 32Z" fill="@dark+0.1" ${line}/><path d="M52 27Q53 10 64 6Q75 10 76 27Q64 23 52 27Z" fill="@gold" ${line}/>`,
    front: `${arm('M46 70L34 86', 'red')}${arm('M82 70L100 62', 'red')}${hand(34, 89)}<path d="M104 38Q104 26 114 26" fill="none" stroke="$black" stroke-width="7"/><path d="M104 38Q104 26 114 26" fill="none" stroke="$straw" stroke-width="3"/><circle cx="103" cy="52" r="15" fill="@iron" ${line}/><path d="M95 48Q97 42 103 42" stroke="$white" stroke-width="3.4" fill="none"/><polygon points="${points(116, 24, 11, 7, 5)}" fill="@orange" ${line}/>${hand(103, 67)}`,
  }),
  MachineGunner: soldier({
    coat: '#8d8a5c', legs: '#75724a', trim: 'leather', hat: `<path d="M42 30Q42 11 64 11Q86 11 86 30Z" fill="@#7d8a5a" ${line}/><path d="M28 35Q42 26 64 26Q86 26 100 35Q86 39 64 37Q42 39 28 35Z" fill="@#7d8a5a" ${line}/>`,
    front: `${rod(76, 92, 62, 118, 'iron', 4)}${rod(80, 92, 98, 118, 'iron', 4)}${arm('M46 70L36 82', '#8d8a5c')}${arm('M82 70L78 78', '#8d8a5c')}<rect x="38" y="76" width="42" height="18" rx="4" fill="@iron" ${line}/><rect x="78" y="78" width="34" height="13" rx="5" fill="@steel" ${line}/><path d="M87 79V90M95 79V90M103 79V90" stroke="$black" stroke-width="2.6"/><rect x="111" y="81" width="13" height="7" rx="2" fill="@dark" ${line}/><path d="M50 94Q48 108 34 110" fill="none" stroke="$black" stroke-width="12"/><path d="M50 94Q48 108 34 110" fill="none" stroke="$gold" stroke-width="6" stroke-dasharray="1 7"/>${hand(36, 86)}`,
  }),
  ModernHeavy: soldier({
    coat: '#55606b', legs: '#454e58', trim: 'orange', chest: '<path d="M48 65H80L76 89H52Z" fill="$#6f7c89"/><path d="M64 66V88" stroke="$#454e58" stroke-width="3"/>', face: '#55606b',
    hat: `${helmet('#6f7c89')}<path d="M42 36Q64 30 86 36Q88 54 64 56Q40 54 42 36Z" fill="@sky" ${line}/><path d="M50 40Q58 37 66 38L58 50Q50 49 50 40Z" fill="#fff" fill-opacity=".6"/>`,
    front: `${turned(-14, 82, 62, `<rect x="-42" y="-9" width="80" height="18" rx="5" fill="@#6d7f4c" ${line}/><path d="M-42 -12H-52V12H-42Z" fill="@dark" ${line}/><path d="M37 -11L50 0L37 11Z" fill="@red" ${line}/><rect x="-14" y="-18" width="14" height="9" fill="@dark" ${line}/>`)}${arm('M46 70L36 88', '#55606b')}${arm('M82 74L90 82L92 70', '#55606b')}<circle cx="36" cy="90" r="6" fill="@dark" ${line}/><circle cx="92" cy="70" r="6" fill="@dark" ${line}/>`,
  }),

  Chariot: `<g transform="translate(30 14) scale(.8)">${horse('white', 'red')}</g>${rod(30, 84, 78, 78, 'wood', 4)}
<circle cx="34" cy="34" r="13" fill="@skin" ${line}/><path d="M20 34Q18 16 34 15Q50 16 48 34Q34 25 20 34Z" fill="@gold" ${line}/><path d="M28 16Q34 2 40 16Z" fill="@red" ${line}/><circle cx="39" cy="37" r="2" fill="$black"/><path d="M22 50Q34 44 46 50V74H22Z" fill="@red" ${line}/>${arm('M42 54L58 56', 'red')}${hand(60, 56)}<path d="M60 56L104 48" stroke="$bark" stroke-width="2.6"/>
<path d="M8 58Q26 70 52 56L54 92H12Z" fill="@gold" ${line}/><path d="M18 72Q30 76 44 70" stroke="$bark" stroke-width="3.4" fill="none"/>${wheel(32, 96, 22)}`,
  Horseman: `<g transform="translate(4 2) scale(.93)"><g transform="translate(0 6)">${horse('leather', 'blue')}</g>${rod(40, 66, 118, 24, 'wood', 4)}<path d="M126 18L114 20L119 30Z" fill="@steel" ${line}/>
<path d="M50 44Q62 38 74 44L76 72H50Z" fill="@steel" ${line}/><path d="M56 70L60 92H72L70 70Z" fill="@iron" ${line}/><circle cx="62" cy="26" r="16" fill="@steel" ${line}/><path d="M54 26H78" stroke="$black" stroke-width="6"/><path d="M62 10Q50 -4 36 8Q42 22 56 13Z" fill="@red" ${line}/>${arm('M58 50L70 56', 'steel')}<circle cx="72" cy="50" r="6" fill="@iron" ${line}/></g>`,
  Tank: `<rect x="64" y="38" width="58" height="10" rx="3" fill="@#6d7f4c" ${line}/><rect x="112" y="35" width="11" height="16" rx="3" fill="@#556339" ${line}/>
<path d="M34 62L40 34Q41 28 48 28H76Q82 28 84 34L90 62Z" fill="@#7b8d55" ${line}/><rect x="48" y="20" width="22" height="10" rx="4" fill="@#6d7f4c" ${line}/><path d="M50 52L60 42L70 52" fill="none" stroke="$gold" stroke-width="5"/>
<path d="M8 76L18 58H104L120 76V86H8Z" fill="@#6d7f4c" ${line}/><rect x="6" y="78" width="116" height="36" rx="18" fill="@dark" ${line}/>${[24, 44, 64, 84, 104].map((x) => `<circle cx="${x}" cy="96" r="10" fill="@iron+0.15" ${line}/><circle cx="${x}" cy="96" r="3" fill="$black"/>`).join('')}`,
  Catapult: `${rod(22, 96, 70, 40, 'bark', 7)}${rod(106, 96, 70, 40, 'bark', 7)}${turned(-38, 68, 62, `${rod(-48, 0, 44, 0, 'wood', 7)}<path d="M38 -10Q40 10 58 10Q74 8 72 -10Z" fill="@leather" ${line}/><circle cx="55" cy="-13" r="13" fill="@stone" ${line}/>`)}
<circle cx="70" cy="58" r="8" fill="@gold" ${line}/><rect x="8" y="84" width="112" height="14" rx="4" fill="@wood" ${line}/><path d="M16 89H112" stroke="$straw" stroke-width="2.6"/>${wheel(30, 102, 18)}${wheel(98, 102, 18)}`,
  Artillery: `${rod(20, 106, 64, 78, 'wood', 9)}${turned(-22, 62, 66, `<path d="M-30 -15Q-38 0 -30 15L44 11V-11Z" fill="@iron" ${line}/><rect x="40" y="-14" width="14" height="28" rx="4" fill="@iron" ${line}/><path d="M-16 -16V16M12 -14V14" stroke="$gold" stroke-width="6"/><circle cx="-40" r="7" fill="@iron" ${line}/><path d="M-24 -8H36" stroke="$steel" stroke-width="3"/>`)}${wheel(70, 92, 27, 'wood', 10)}
${[[104, 112], [118, 112], [111, 100]].map(([x, y]) => `<circle cx="${x}" cy="${y}" r="8" fill="@iron" ${line}/>`).join('')}`,
  AirForce: `<path d="M10 44L28 40L38 60L16 64Z" fill="@red" ${line}/><rect x="44" y="24" width="48" height="11" rx="5" fill="@red+0.1" ${line}/>${rod(54, 34, 58, 84, 'wood', 3)}${rod(82, 34, 86, 84, 'wood', 3)}
<path d="M12 62Q44 44 100 50Q112 54 112 66Q112 78 98 80Q50 84 12 66Z" fill="@red" ${line}/><path d="M58 50Q62 38 74 39Q84 40 84 50Z" fill="@sky" ${line}/><circle cx="40" cy="65" r="9" fill="$white"/><circle cx="40" cy="65" r="4.5" fill="$blue"/>
<rect x="40" y="76" width="58" height="12" rx="6" fill="@red+0.1" ${line}/><path d="M102 52Q112 55 112 66Q112 77 102 80Z" fill="@steel" ${line}/><ellipse cx="117" cy="66" rx="5" ry="30" fill="#fff" fill-opacity=".75" ${line}/><circle cx="116" cy="66" r="5" fill="@gold" ${line}/>${rod(76, 88, 80, 102, 'iron', 3)}<circle cx="80" cy="106" r="10" fill="@dark" ${line}/><circle cx="80" cy="106" r="3.6" fill="$steel"/>`,
  Galley: `${rod(62, 12, 62, 84, 'bark', 5)}${sail(34, 18, 54, 46)}<path d="M48 18V64M64 18V64M80 18V64" stroke="$red" stroke-width="7"/><path d="M62 12L84 5L62 0Z" fill="@red" ${line}/>
<path d="M6 58Q14 76 28 78H98Q112 76 120 54Q124 92 96 104H32Q6 96 6 58Z" fill="@wood" ${line}/><path d="M16 86H110" stroke="$straw" stroke-width="3.4"/>${[34, 50, 66, 82, 98].map((x) => rod(x, 88, x - 12, 114, 'straw', 3)).join('')}${[26, 42, 58, 74, 90].map((x, i) => `<circle cx="${x + 6}" cy="77" r="7" fill="@${i % 2 ? 'blue' : 'red'}" ${line}/>`).join('')}${waves}`,
  Warship: `${rod(34, 16, 34, 80, 'bark', 4)}${rod(64, 6, 64, 80, 'bark', 4)}${rod(94, 20, 94, 80, 'bark', 4)}${sail(20, 40, 24, 26)}${sail(22, 20, 20, 17)}${sail(48, 36, 28, 32)}${sail(51, 12, 22, 21)}${sail(82, 42, 22, 24)}${sail(84, 24, 17, 15)}
<path d="M64 8L80 3L64 -2Z" fill="@red" ${line}/><path d="M4 62H26V74H100L124 62Q120 96 100 106H26Q8 98 4 62Z" fill="@wood" ${line}/><path d="M12 84H112" stroke="$gold" stroke-width="6"/>${[28, 46, 64, 82].map((x) => `<rect x="${x}" y="89" width="10" height="9" fill="@dark" ${line}/>`).join('')}<rect x="9" y="67" width="10" height="9" fill="$gold"/>${waves}`,
  Battleship: `${rod(62, 6, 62, 40, 'iron', 4)}<path d="M62 8L78 12L62 17Z" fill="@red" ${line}/><path d="M50 34H78V52H50Z" fill="@steel" ${line}/><path d="M54 40H74" stroke="$sky" stroke-width="5"/><path d="M40 50H88V72H40Z" fill="@steel-0.1" ${line}/><path d="M82 30H94V60H82Z" fill="@iron" ${line}/><path d="M82 38H94" stroke="$red" stroke-width="6"/>
${rod(100, 60, 122, 52, 'iron', 4)}<path d="M86 72Q86 56 98 56Q110 56 110 72Z" fill="@steel" ${line}/>${rod(30, 60, 8, 52, 'iron', 4)}<path d="M20 72Q20 56 32 56Q44 56 44 72Z" fill="@steel" ${line}/>
<path d="M4 70H124L112 106H18Z" fill="@iron+0.1" ${line}/><path d="M11 90H117" stroke="$red" stroke-width="6"/>${[32, 50, 68, 86].map((x) => `<circle cx="${x}" cy="80" r="3" fill="$black"/>`).join('')}${waves}`,
};
drawings.unitAll = `<g transform="translate(-14 6) scale(.72)">${drawings.Archer}</g><g transform="translate(40 10) scale(.7)">${drawings.Pikeman}</g><g transform="translate(13 24) scale(.8)">${drawings.Swordsman}</g>`;

export default {
  Units: Object.fromEntries(Object.entries(drawings).map(([name, shapes]) =>
    [name, picture(192, 192, `<g transform="translate(96 96) scale(1.34) translate(-64 -59)">${shapes}</g>`, { line: 3, shine: 0 })])),
};
