/*
 * Makes the sound of the audio lessons with espeak-ng and ffmpeg. `speak` first saves the voice,
 * measures it, writes a tune to fit that length, and then mixes the two. The tune passes through a
 * file of raw samples without a header, so `tune` and `tuneInput` must agree on rate, format and
 * channels.
 */
import { execFileSync } from 'node:child_process'
import { writeFileSync } from 'node:fs'

const rate = 24000
const chords = [
  [48, 64, 67, 72, 76],
  [45, 60, 64, 69, 72],
  [41, 60, 65, 69, 72],
  [43, 59, 62, 67, 74],
]
const order = [0, 1, 2, 3, 4, 3, 2, 1]

/** Writes a quiet music-box tune of this length as raw samples. */
export function tune(file, seconds, beat = 0.5) {
  const samples = new Float32Array(Math.ceil(seconds * rate))
  // No note starts in the last second, so the tune can fade. A length of one second or less gives
  // silence.
  for (let note = 0; note * beat < seconds - 1; note++) {
    const chord = chords[Math.floor(note / 8) % chords.length]
    // The chords hold MIDI note numbers, where 69 is 440 Hz. Note 11 takes the second chord,
    // position 3, which is 69.
    const pitch = 440 * 2 ** ((chord[order[note % 8]] - 69) / 12)
    const start = Math.round(note * beat * rate)
    for (let i = 0; i < rate * 2.4 && start + i < samples.length; i++) {
      const time = i / rate
      const swell = Math.min(1, time / 0.012) * Math.exp(-time * 2.2)
      const wave =
        Math.sin(2 * Math.PI * pitch * time) + 0.25 * Math.sin(4 * Math.PI * pitch * time) * Math.exp(-time * 4)
      // Adds instead of assigning, because a note rings for up to 2.4 seconds, over the ones after
      // it.
      samples[start + i] += 0.16 * swell * wave
    }
  }
  writeFileSync(file, samples)
}

export const tuneInput = (file) => ['-f', 'f32le', '-ar', String(rate), '-ac', '1', '-i', file]

export const ffmpeg = (...options) => execFileSync('ffmpeg', ['-y', '-loglevel', 'error', ...options])

export const secondsOf = (file) =>
  Number(
    execFileSync('ffprobe', ['-v', 'error', '-show_entries', 'format=duration', '-of', 'csv=p=0', file]).toString(),
  )

/** Speaks a lesson over a very soft tune. */
export function speak(voice, file, scratch) {
  execFileSync('espeak-ng', ['-v', 'cmn-latn-pinyin+f2', '-s', '135', '-g', '3', '-w', `${scratch}.wav`, voice])
  // The voice starts 0.9 seconds late, so about 2.1 of the 3 extra seconds remain after it.
  tune(`${scratch}.raw`, secondsOf(`${scratch}.wav`) + 3, 0.8)
  ffmpeg(
    '-i',
    `${scratch}.wav`,
    ...tuneInput(`${scratch}.raw`),
    '-filter_complex',
    [
      '[0]adelay=900,highpass=f=90,lowpass=f=7000,equalizer=f=3200:t=q:w=1:g=-3,aecho=0.9:0.5:23|41:0.12|0.08,loudnorm=I=-18:TP=-2,aresample=24000[voice]',
      '[1]lowpass=f=2400,volume=0.22[tune]',
      '[voice][tune]amix=duration=longest:normalize=0,alimiter=limit=0.9',
    ].join(';'),
    '-ac',
    '1',
    '-c:a',
    'libopus',
    '-b:a',
    '24k',
    file,
  )
}

/** The first fifteen seconds, fading out: for those who haven't bought the course. */
export const cutSample = (whole, file) =>
  ffmpeg('-i', whole, '-t', '15', '-af', 'afade=t=out:st=13.5:d=1.5', '-c:a', 'libopus', '-b:a', '24k', file)
