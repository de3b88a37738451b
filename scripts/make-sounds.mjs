// Makes the app's sounds from short notes, each a sum of fading sine waves:
// npm exec -c 'node scripts/make-sounds.mjs'
import { mkdir, writeFile } from 'node:fs/promises';
import { createMp3Encoder } from 'wasm-media-encoders';

const RATE = 22_050;

/** Overtones of each instrument: multiple of the pitch → strength. */
const bell = { 1: 0.6, 2: 0.25, 3: 0.1, 5.4: 0.05 };
const wood = { 1: 0.8, 4: 0.15, 10: 0.05 };
const pure = { 1: 1 };
const string = { 1: 0.5, 2: 0.25, 3: 0.15, 4: 0.1 };
const reed = { 1: 0.45, 3: 0.3, 5: 0.15, 7: 0.1 };
const skin = { 1: 0.8, 1.6: 0.15, 2.3: 0.05 };

const melody = (timbre, pitches, gap, fade) =>
  pitches.map((pitch, index) => ({ pitch, at: index * gap, fade, timbre }));

/** `at` and `fade` are in seconds. With `to`, the pitch slides from `pitch` to `to`. */
const sounds = {
  plop: [{ pitch: 320, to: 980, at: 0, fade: 0.035, timbre: pure }],
  // Repeat the melody, so that users notice it when the phone is in a pocket.
  emergency_booking: [0, 0.55].flatMap((start) =>
    [659, 880, 1109].map((pitch, index) => ({
      pitch,
      at: start + index * 0.12,
      fade: 0.16,
      timbre: bell,
    })),
  ),
  normal_booking: [
    { pitch: 784, at: 0, fade: 0.12, timbre: wood },
    { pitch: 1047, at: 0.14, fade: 0.18, timbre: wood },
  ],
  // Interpreters can choose one of the following sounds instead of `emergency_booking` and
  // `normal_booking`.
  space: [
    { pitch: 220, to: 880, at: 0, fade: 0.22, timbre: pure },
    { pitch: 1320, to: 440, at: 0.35, fade: 0.2, timbre: pure },
  ],
  dawn: melody(string, [392, 494, 587, 784], 0.2, 0.22),
  cyber: melody(reed, [440, 440, 880, 660], 0.09, 0.07),
  pling: [{ pitch: 1319, at: 0, fade: 0.3, timbre: bell }],
  drum: [0, 0.18, 0.36, 0.45].map((at) => ({ pitch: 190, to: 70, at, fade: 0.08, timbre: skin })),
  joy: melody(bell, [523, 659, 784, 1047, 784, 1047], 0.11, 0.13),
  synth: melody(reed, [330, 392, 494, 392], 0.14, 0.12),
  relax: melody(pure, [440, 330], 0.4, 0.28),
  sparks: melody(bell, [2093, 1760, 2349, 1568, 2637], 0.07, 0.06),
  coconut: melody(wood, [494, 740, 494, 740], 0.12, 0.05),
  guitar: melody(string, [196, 247, 294, 392, 494], 0.07, 0.24),
  loop: [0, 0.6].flatMap((start) =>
    melody(wood, [587, 880, 698], 0.15, 0.1).map((note) => ({ ...note, at: note.at + start })),
  ),
  chime: melody(bell, [1047, 880, 698], 0.28, 0.22),
  starfall: melody(pure, [1976, 1760, 1568, 1319, 1175, 988], 0.09, 0.1),
  flower: melody(string, [659, 784, 988, 784], 0.16, 0.16),
  fairy: melody(bell, [1568, 1976, 2349, 3136], 0.1, 0.12),
  tinkle: melody(bell, [2637, 2093, 2637], 0.12, 0.1),
};

function createSamples(notes) {
  const length = Math.max(...notes.map(({ at, fade }) => at + fade * 6));
  const samples = new Float64Array(Math.ceil(length * RATE));
  for (const { pitch, to = pitch, at, fade, timbre } of notes) {
    let turn = 0;
    const start = Math.round(at * RATE);
    for (let step = 0; start + step < samples.length; step += 1) {
      const time = step / RATE;
      turn += (pitch + (to - pitch) * Math.min(1, time / (fade * 3))) / RATE;
      // Fade in over four milliseconds: otherwise, each note would begin with a click.
      const strength = Math.min(1, time / 0.004) * Math.exp(-time / fade);
      for (const [multiple, share] of Object.entries(timbre))
        samples[start + step] += Math.sin(2 * Math.PI * turn * multiple) * share * strength;
    }
  }
  const loudest = samples.reduce((maximum, each) => Math.max(maximum, Math.abs(each)), 0);
  return samples.map((each) => (each / loudest) * 0.7);
}

function encodeWav(samples) {
  const file = Buffer.alloc(44 + samples.length * 2);
  file.write('RIFF', 0);
  file.writeUInt32LE(file.length - 8, 4);
  file.write('WAVEfmt ', 8);
  file.writeUInt32LE(16, 16);
  file.writeUInt16LE(1, 20); // format: PCM
  file.writeUInt16LE(1, 22); // number of channels
  file.writeUInt32LE(RATE, 24);
  file.writeUInt32LE(RATE * 2, 28);
  file.writeUInt16LE(2, 32);
  file.writeUInt16LE(16, 34);
  file.write('data', 36);
  file.writeUInt32LE(samples.length * 2, 40);
  samples.forEach((each, index) => file.writeInt16LE(Math.round(each * 32_767), 44 + index * 2));
  return file;
}

/** The server's push notifications name these sounds as .mp3 files, all others as .wav. */
const mp3Sounds = ['emergency_booking', 'normal_booking', 'loop', 'chime', 'starfall', 'flower'];
const encoder = await createMp3Encoder();

function encodeMp3(samples) {
  encoder.configure({ sampleRate: RATE, channels: 1, bitrate: 64 });
  // Copy the result: the encoder reuses its buffer.
  const start = Buffer.from(encoder.encode([Float32Array.from(samples)]));
  return Buffer.concat([start, encoder.finalize()]);
}

await mkdir('assets/sounds', { recursive: true });
for (const [name, notes] of Object.entries(sounds)) {
  const samples = createSamples(notes);
  const isMp3 = mp3Sounds.includes(name);
  await writeFile(
    `assets/sounds/${name}.${isMp3 ? 'mp3' : 'wav'}`,
    isMp3 ? encodeMp3(samples) : encodeWav(samples),
  );
}
