// Makes the sounds in assets/Audio/ and the game server's music from nothing but arithmetic: all, or those named.
//
//   apt-get install vorbis-tools
//   node scripts/sounds.mjs [NAME]...
import { execFileSync } from 'node:child_process';
import { mkdirSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { fileURLToPath } from 'node:url';

const rate = 44100;
const folder = fileURLToPath(new URL('../assets/Audio', import.meta.url));

let seed = 1;
const noise = () => {
  seed = (seed * 48271) % 2147483647;
  return (seed / 2147483647) * 2 - 1;
};
const wave = (hertz, t) => Math.sin(2 * Math.PI * hertz * t);
const fade = (t, seconds) => Math.exp(-t / seconds);  // what is struck dies away
const swell = (t, length, rise, fall) => Math.min(1, t / rise, Math.max(0, (length - t) / fall));

// `length` seconds of a function of time, added to `track` from `start` on.
function add(track, start, length, sound) {
  const first = Math.round(start * rate);
  for (let i = 0, end = Math.min(length * rate, track.length - first); i < end; ++i) track[first + i] += sound(i / rate);
}
const track = (seconds) => new Float32Array(Math.round(seconds * rate));

// Keeps the tones around `hertz`; the lower `width`, the narrower.
function band(hertz, width) {
  const w = (2 * Math.PI * hertz) / rate, alpha = (Math.sin(w) * width) / 2;
  let x1 = 0, x2 = 0, y1 = 0, y2 = 0;
  return (x) => {
    const y = (alpha * (x - x2) + 2 * Math.cos(w) * y1 - (1 - alpha) * y2) / (1 + alpha);
    [x2, x1, y2, y1] = [x1, x, y1, y];
    return y;
  };
}

// What sounds when something is struck: tones of their own [hertz, loudness, seconds], and the strike's short noise.
function strike(to, start, tones, knock = 0.3, colour = 1500) {
  const filter = band(colour, 1.5);
  add(to, start, Math.max(...tones.map((tone) => tone[2])) * 6, (t) =>
    tones.reduce((sum, [hertz, loud, seconds]) => sum + loud * wave(hertz, t) * fade(t, seconds), 0) * Math.min(1, t / 0.0015) +
    knock * filter(noise()) * fade(t, 0.008));
}
const knockWood = (to, start, pitch = 1, loud = 1) =>
  strike(to, start, [[210, 0.6], [395, 0.45], [640, 0.3], [1130, 0.12]].map(([hertz, part], i) => [hertz * pitch, part * loud, 0.05 / (i + 1)]), 0.8 * loud);
const beatDrum = (to, start, pitch = 90, loud = 1) => {
  const skin = band(420, 1.2);
  add(to, start, 0.9, (t) => loud * (Math.sin(2 * Math.PI * (pitch * t + pitch * 0.045 * (1 - fade(t, 0.045)))) * fade(t, 0.16) + 0.7 * skin(noise()) * fade(t, 0.025)) * Math.min(1, t / 0.002));
};
const ring = (to, start, hertz, loud = 0.3, seconds = 0.5) =>
  strike(to, start, [[hertz, loud, seconds], [hertz * 2.01, loud * 0.4, seconds * 0.5], [hertz * 3.02, loud * 0.2, seconds * 0.25]], 0.05, 3000);

// Horns: their tone brightens as they swell.
const horn = (to, start, length, hertz, loud = 0.3) => add(to, start, length, (t) => {
  const power = swell(t, length, 0.07, 0.16);
  let sum = 0;
  for (let i = 1; i < 9; ++i) sum += (Math.pow(power, i * 0.5 + 0.5) / Math.pow(i, 1.25)) * Math.sin(2 * Math.PI * hertz * i * t + 0.25 * i * wave(5, t) * 0.1);
  return loud * sum;
});

// A plucked string: a burst of noise runs round a loop as long as the tone's wave and softens each time.
function pluck(to, start, hertz, loud = 0.4, seconds = 2.2) {
  const period = rate / hertz - 0.5, loop = new Float32Array(Math.floor(period - 0.2)), part = period - loop.length;
  let soft = 0;
  for (let i = 0; i < loop.length; ++i) loop[i] = soft = soft * 0.55 + noise() * 0.45;
  const middle = loop.reduce((sum, value) => sum + value, 0) / loop.length;
  loop.forEach((value, i) => { loop[i] = value - middle; });
  const keep = Math.pow(0.001, 1 / (hertz * seconds * 1.4)), tune = (1 - part) / (1 + part);  // the part of a sample
  let at = 0, last = 0, before = 0, after = 0;
  add(to, start, seconds, (t) => {
    const now = loop[at], smooth = 0.5 * keep * (now + last);
    after = tune * smooth + before - tune * after;
    [last, before, loop[at]] = [now, smooth, after];
    at = (at + 1) % loop.length;
    return loud * now * swell(t, seconds, 0.001, 0.3);
  });
}

function flute(to, start, length, hertz, loud = 0.2) {
  const breath = band(hertz * 2, 0.5);
  let phase = 0;
  add(to, start, length + 0.08, (t) => {
    phase += (hertz * (1 + 0.004 * Math.min(1, t / 0.5) * wave(5.1, t))) / rate;
    const turn = 2 * Math.PI * phase;
    return loud * swell(t, length + 0.08, 0.055, 0.11) * (Math.sin(turn) + 0.22 * Math.sin(2 * turn) + 0.09 * Math.sin(3 * turn) + 0.25 * breath(noise()));
  });
}

// A hall around the sound: left and right hear it differently.
function hall(dry, amount, size = 1) {
  return [0, 23].map((spread) => {
    const wet = new Float32Array(dry.length);
    for (const delay of [1557, 1617, 1491, 1422, 1277, 1356]) {
      const loop = new Float32Array(Math.round((delay + spread) * size));
      for (let i = 0, at = 0, soft = 0; i < dry.length; ++i, at = (at + 1) % loop.length) {
        wet[i] += loop[at] / 6;
        soft = loop[at] * 0.7 + soft * 0.3;
        loop[at] = dry[i] + soft * 0.8;
      }
    }
    for (const delay of [225, 556, 441]) {
      const loop = new Float32Array(delay + spread);
      for (let i = 0, at = 0; i < wet.length; ++i, at = (at + 1) % loop.length) {
        const old = loop[at], now = wet[i];
        loop[at] = now + old * 0.5;
        wet[i] = old - now * 0.5;
      }
    }
    return wet.map((value, i) => dry[i] + value * amount);
  });
}

const effects = {
  click() {
    const out = track(0.12);
    strike(out, 0, [[1250, 0.6, 0.012], [2100, 0.3, 0.007], [620, 0.5, 0.016]], 0.3, 2500);
    return [out];
  },
  wood() {
    const out = track(0.6);
    knockWood(out, 0);
    knockWood(out, 0.17, 1.12, 0.8);
    return hall(out, 0.12, 0.5);
  },
  saw() {
    const out = track(1.15), teeth = band(1900, 0.8), body = band(700, 1);
    for (const [start, pitch] of [[0, 1], [0.36, 0.86], [0.72, 1]])
      add(out, start, 0.32, (t) => {
        const speed = Math.sin((Math.PI * t) / 0.32);
        return speed * (0.35 + 0.65 * Math.abs(wave(42 * pitch, t))) * (teeth(noise()) * 1.2 + body(noise()) * 0.8);
      });
    return hall(out, 0.08, 0.5);
  },
  chestOpen() {
    const out = track(2);
    knockWood(out, 0, 0.8, 0.5);
    [587, 740, 880, 1175, 1480].forEach((hertz, i) => ring(out, 0.16 + i * 0.085, hertz, 0.26, 0.35));
    [2349, 2960, 3520].forEach((hertz, i) => ring(out, 0.62 + i * 0.06, hertz, 0.06, 0.2));
    return hall(out, 0.3);
  },
  councilClip() {
    const out = track(2.6);
    knockWood(out, 0, 0.75, 0.9);
    knockWood(out, 0.26, 0.75, 0.9);
    for (const [hertz, loud] of [[147, 0.16], [220, 0.13], [294, 0.12], [370, 0.09]]) horn(out, 0.55, 1.5, hertz, loud);
    return hall(out, 0.35);
  },
  triumph() {
    const out = track(2.2);
    for (const [start, length, hertz] of [[0, 0.13, 392], [0.14, 0.13, 392], [0.28, 0.13, 494], [0.42, 1.1, 587]])
      for (const [part, loud] of [[1, 0.24], [0.75, 0.15], [0.5, 0.14]]) horn(out, start, length, hertz * part, loud);
    beatDrum(out, 0, 82, 0.5);
    beatDrum(out, 0.42, 82, 0.7);
    [1175, 1480, 1760, 2349].forEach((hertz, i) => ring(out, 0.5 + i * 0.07, hertz, 0.1, 0.3));
    return hall(out, 0.3);
  },
  battleOpen() {
    const out = track(2.1);
    beatDrum(out, 0, 74, 0.8);
    beatDrum(out, 0.5, 74, 0.8);
    for (const [start, length, hertz] of [[0, 0.17, 294], [0.17, 0.14, 294], [0.32, 0.17, 392], [0.5, 0.95, 440]]) {
      horn(out, start, length, hertz, 0.26);
      horn(out, start, length, hertz / 2, 0.18);
    }
    return hall(out, 0.3);
  },
  sel_gate() {
    const out = track(0.95), creak = band(520, 0.25), high = band(1180, 0.25);
    let phase = 0;
    add(out, 0, 0.42, (t) => {
      phase += (58 + 46 * t / 0.42) / rate;
      const slip = phase % 1 < 0.08 ? 1 : 0;
      return 1.6 * swell(t, 0.42, 0.08, 0.1) * (creak(slip) + 0.6 * high(slip));
    });
    knockWood(out, 0.42, 0.55, 0.9);
    beatDrum(out, 0.42, 62, 0.3);
    return hall(out, 0.2, 0.8);
  },
  sel_fortress() {
    const out = track(1.3);
    beatDrum(out, 0, 56, 0.8);
    horn(out, 0.05, 0.62, 147, 0.24);
    horn(out, 0.05, 0.62, 220, 0.17);
    return hall(out, 0.3);
  },
  sel_drum() {
    const out = track(1.05);
    for (const [start, loud] of [[0, 0.9], [0.2, 0.45], [0.3, 0.55], [0.4, 0.9]]) beatDrum(out, start, 98, loud);
    return hall(out, 0.15, 0.7);
  },
  sel_cheer() {
    // Some men call out together: each voice has its pitch, its start and the tones of an open vowel.
    const out = track(1.25);
    for (let man = 0; man < 9; ++man) {
      const base = 128 + man * 13 + noise() * 6, start = 0.03 + 0.03 * Math.abs(noise()), length = 0.55 + 0.12 * Math.abs(noise());
      const mouth = [[640, 0.14, 1], [1150, 0.12, 0.6], [2450, 0.1, 0.25]].map(([hertz, width, loud]) => [band(hertz * (1 + 0.06 * noise()), width), loud]);
      let phase = 0;
      add(out, start, length, (t) => {
        phase += (base * (1 + 0.28 * Math.sin(Math.PI * Math.min(1, t / length) ** 0.7) + 0.01 * wave(6, t))) / rate;
        const throat = 2 * (phase % 1) - 1 + 0.25 * noise();
        return 0.4 * swell(t, length, 0.06, 0.28) * mouth.reduce((sum, [filter, loud]) => sum + loud * filter(throat), 0);
      });
    }
    return hall(out, 0.35, 0.9);
  },
  sel_barracks() {
    const out = track(1.1), edge = band(5200, 0.3);
    add(out, 0, 0.2, (t) => 0.7 * edge(noise()) * (t / 0.2) ** 2);
    for (const [start, pitch] of [[0.19, 1], [0.37, 1.13]])
      strike(out, start, [[1480, 0.2, 0.16], [2337, 0.17, 0.13], [3511, 0.12, 0.1], [4970, 0.07, 0.06]].map(([hertz, loud, seconds]) => [hertz * pitch, loud, seconds]), 0.4, 4000);
    return hall(out, 0.2, 0.7);
  },
};

// The game server's track: the morning over the wall, a horn far away.
function dawn() {
  const beat = 0.9, strings = track(16 * beat + 4), far = track(strings.length / rate);
  const chords = [[146.8, 220, 293.7, 349.2], [130.8, 196, 261.6, 329.6], [174.6, 220, 261.6, 349.2], [146.8, 220, 293.7, 440]];
  chords.forEach((tones, i) => {
    for (let step = 0; step < 8; ++step)
      pluck(strings, (i * 4 + step / 2) * beat, tones[[0, 1, 2, 3, 2, 1, 2, 1][step]], 0.32 + 0.04 * noise(), 2.2);
    horn(far, i * 4 * beat, 3.6 * beat, tones[1], 0.05);
  });
  return hall(strings.map((value, i) => value + far[i]), 0.4);
}

// A quiet dance in three: lute and drum, a flute from the second round on.
function city() {
  const beat = 60 / 104, bar = 3 * beat;
  const pitch = (note) => {
    const [, name, octave] = note.match(/(\w[#b]?)(\d)/);
    return 440 * 2 ** (({ C: -9, D: -7, E: -5, F: -4, G: -2, A: 0, Bb: 1, B: 2 }[name] + (octave - 4) * 12) / 12);
  };
  const chords = {
    Dm: 'D2 A3 D4 F4', C: 'C3 G3 C4 E4', Am: 'A2 A3 C4 E4', F: 'F2 A3 C4 F4', G: 'G2 G3 B3 D4',
  };
  const verse = { chords: 'Dm C Dm Am F C Am Dm', tune: 'A4 1 D5 1 E5 1|E5 2 C5 1|D5 1 F5 1 E5 .5 D5 .5|C5 2 E5 1|F5 1 A5 1 G5 .5 F5 .5|E5 2 G5 1|E5 1 D5 .5 E5 .5 C5 1|D5 2.8' };
  const chorus = { chords: 'F C G Dm F C Am Dm', tune: 'A5 1.5 G5 .5 F5 1|G5 2 E5 1|D5 1 G5 1.5 F5 .5|F5 1 E5 1 D5 1|A5 1.5 C6 .5 A5 1|G5 2 E5 1|E5 1 F5 .5 E5 .5 C5 1|D5 2.8' };
  const rounds = [[verse, 0], [verse, 1], [chorus, 1], [verse, 2], [chorus, 2]];

  const strings = track(rounds.length * 8 * bar + 4.5), pipes = track(strings.length / rate), drums = track(strings.length / rate);
  let start = 0;
  rounds.forEach(([part, players], round) => {
    const tunes = part.tune.split('|');
    part.chords.split(' ').forEach((name, i) => {
      const [low, fifth, octave, third] = chords[name].split(' ').map(pitch);
      const last = round === rounds.length - 1 && i === 7;
      const pattern = last ? [low, fifth, octave, third] : [low, fifth, octave, third, octave, fifth];
      pattern.forEach((hertz, step) => pluck(strings, start + step * (beat / 2) + Math.abs(noise()) * 0.008, hertz, step ? 0.3 + 0.05 * noise() : 0.5, 2.4));
      if (players) {
        let at = start;
        for (const [, note, length] of tunes[i].matchAll(/(\w+\d) ([\d.]+)/g)) {
          flute(pipes, at, length * beat * 0.94, pitch(note), 0.12);
          if (players > 1) pluck(strings, at, pitch(note), 0.22, 1.4);
          at += length * beat;
        }
        beatDrum(drums, start, 84, 0.2);
        if (!last) for (const step of [1, 2, 2.5]) beatDrum(drums, start + step * beat, 150, players > 1 || step < 2.5 ? 0.07 : 0);
      }
      start += bar;
    });
  });
  const mixed = strings.map((value, i) => value + pipes[i] + drums[i]);
  return hall(mixed, 0.32);
}

// Writes the channels as OGG, their loudest moment at `peak`.
function save(name, channels, peak, quality) {
  const top = channels.reduce((most, channel) => channel.reduce((a, b) => Math.max(a, Math.abs(b)), most), 0);
  const data = Buffer.alloc(channels[0].length * channels.length * 2), end = Math.round(rate * 0.01);
  for (let i = 0, at = 0; i < channels[0].length; ++i)
    for (const channel of channels) {
      const quiet = Math.min(1, (channel.length - 1 - i) / end);
      at = data.writeInt16LE(Math.round((channel[i] / top) * peak * quiet * 32767), at);
    }
  const file = join(folder, name + '.ogg');
  mkdirSync(dirname(file), { recursive: true });
  execFileSync('oggenc', ['--quiet', '--raw', '--raw-bits=16', `--raw-chan=${channels.length}`, `--raw-rate=${rate}`, '--serial=1',
    `--quality=${quality}`, '-o', file, '-'], { input: data });
}

const wanted = process.argv.slice(2);
const asked = (name) => !wanted.length || wanted.includes(name);
for (const [name, make] of Object.entries(effects)) {
  seed = 1;
  if (asked(name)) save('Effects/' + name, make(), name === 'click' ? 0.3 : 0.4, 3);
}
seed = 1;
if (asked('city')) save('city', city(), 0.45, 1);
seed = 1;
if (asked('dawn')) save('../../server/data/music/dawn', dawn(), 0.45, 0);
