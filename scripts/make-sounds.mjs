// Makes the sounds of the app: short notes, each a few sine waves that fade.
import { mkdir, writeFile } from 'node:fs/promises';

const RATE = 44_100;

/** Strength of each multiple of the note's pitch. */
const bell = { 1: 0.6, 2: 0.25, 3: 0.1, 5.4: 0.05 };
const wood = { 1: 0.8, 4: 0.15, 10: 0.05 };
const pure = { 1: 1 };

/** `at` and `fade` in seconds; a note slides from its pitch to `to`. */
const sounds = {
  plop: [{ pitch: 320, to: 980, at: 0, fade: 0.035, timbre: pure }],
  // Rises twice, so that it is heard through a pocket.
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
  pling: [{ pitch: 1319, at: 0, fade: 0.3, timbre: bell }],
};

function samplesOf(notes) {
  const length = Math.max(...notes.map(({ at, fade }) => at + fade * 6));
  const samples = new Float64Array(Math.ceil(length * RATE));
  for (const { pitch, to = pitch, at, fade, timbre } of notes) {
    let turn = 0;
    const start = Math.round(at * RATE);
    for (let step = 0; start + step < samples.length; step += 1) {
      const time = step / RATE;
      turn += (pitch + (to - pitch) * Math.min(1, time / (fade * 3))) / RATE;
      // A few milliseconds of rise keep the note from clicking.
      const strength = Math.min(1, time / 0.004) * Math.exp(-time / fade);
      for (const [multiple, share] of Object.entries(timbre))
        samples[start + step] += Math.sin(2 * Math.PI * turn * multiple) * share * strength;
    }
  }
  const loudest = samples.reduce((most, each) => Math.max(most, Math.abs(each)), 0);
  return samples.map((each) => (each / loudest) * 0.7);
}

function wave(samples) {
  const file = Buffer.alloc(44 + samples.length * 2);
  file.write('RIFF', 0);
  file.writeUInt32LE(file.length - 8, 4);
  file.write('WAVEfmt ', 8);
  file.writeUInt32LE(16, 16);
  file.writeUInt16LE(1, 20); // plain samples
  file.writeUInt16LE(1, 22); // one channel
  file.writeUInt32LE(RATE, 24);
  file.writeUInt32LE(RATE * 2, 28);
  file.writeUInt16LE(2, 32);
  file.writeUInt16LE(16, 34);
  file.write('data', 36);
  file.writeUInt32LE(samples.length * 2, 40);
  samples.forEach((each, index) => file.writeInt16LE(Math.round(each * 32_767), 44 + index * 2));
  return file;
}

await mkdir('assets/sounds', { recursive: true });
for (const [name, notes] of Object.entries(sounds))
  await writeFile(`assets/sounds/${name}.wav`, wave(samplesOf(notes)));
