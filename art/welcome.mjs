// What appears once after the start: a welcome in the player's language, on a ribbon.
import { picture } from './kit.mjs';

// Word, size, and the family of letters where it is not that of Latin.
const words = {
  EN: ['Welcome', 74], DE: ['Willkommen', 60], FR: ['Bienvenue', 70], ES: ['Te damos la bienvenida', 32], RU: ['Добро пожаловать', 38],
  AR: ['أهلاً وسهلاً', 60, 'Noto Sans Arabic'], CN: ['欢迎', 66, 'Noto Sans CJK SC'], TW: ['歡迎', 66, 'Noto Sans CJK TC'], JP: ['ようこそ', 70, 'Noto Sans CJK JP'],
};

const line = 'stroke="$black" stroke-width="5"';
const tail = `<path d="M10 136H100V228H10L36 182Z" fill="@red-0.2" ${line}/><path d="M48 210L92 228V210Z" fill="$red-0.55" ${line}/>`;

const ribbon = ([word, size, letters = 'Noto Sans']) => picture(512, 256, `<path d="M186 118L170 36L216 70L256 18L296 70L342 36L326 118Z" fill="@gold" ${line}/>
<circle cx="170" cy="34" r="11" fill="@red" ${line}/><circle cx="256" cy="20" r="12" fill="@red" ${line}/><circle cx="342" cy="34" r="11" fill="@red" ${line}/><path d="M256 78L269 92L256 106L243 92Z" fill="@sky" ${line}/>
${tail}<g transform="translate(512 0) scale(-1 1)">${tail}</g><path d="M48 112H464V210H48Z" fill="@red" ${line}/><path d="M58 122H454M58 200H454" stroke="$gold" stroke-width="4"/>`, {
  line: 4, shine: 0,
  over: `<text x="256" y="${161 + size * 0.36}" text-anchor="middle" font-family="${letters}" font-weight="bold" font-size="${size}" fill="$white" stroke="$black" stroke-width="7" stroke-linejoin="round" paint-order="stroke">${word}</text>`,
});

export default { Welcome: Object.fromEntries(Object.entries(words).map(([language, word]) => ['welcome' + language, ribbon(word)])) };
