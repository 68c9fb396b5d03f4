import { execFileSync } from 'node:child_process'
import { writeFileSync } from 'node:fs'
import { ffmpeg, readDuration } from './ffmpeg.mjs'

const SAMPLE_RATE = 24_000

/** Notes as MIDI numbers: 69 is the A with 440 Hz, and 12 is an octave. */
const CHORDS = [
  [48, 64, 67, 72, 76],
  [45, 60, 64, 69, 72],
  [41, 60, 65, 69, 72],
  [43, 59, 62, 67, 74],
]
/** The notes of each chord are played one after the other, up and down. */
const NOTE_ORDER = [0, 1, 2, 3, 4, 3, 2, 1]
const NOTE_SECONDS = 2.4

/** Writes a quiet melody to a file, as raw samples. `secondsPerNote` sets the tempo. */
export function createMelody(file, seconds, secondsPerNote = 0.5) {
  const samples = new Float32Array(Math.ceil(seconds * SAMPLE_RATE))
  for (let note = 0; note * secondsPerNote < seconds - 1; note++) {
    const chord = CHORDS[Math.floor(note / NOTE_ORDER.length) % CHORDS.length]
    const frequency = 440 * 2 ** ((chord[NOTE_ORDER[note % NOTE_ORDER.length]] - 69) / 12)
    const start = Math.round(note * secondsPerNote * SAMPLE_RATE)
    for (let i = 0; i < SAMPLE_RATE * NOTE_SECONDS && start + i < samples.length; i++) {
      samples[start + i] += 0.16 * playMusicBox(frequency, i / SAMPLE_RATE)
    }
  }
  writeFileSync(file, samples)
}

/** The amplitude of a note that sounds like a music box: a tone with a short overtone, which both fade away. */
function playMusicBox(frequency, time) {
  const volume = Math.min(1, time / 0.012) * Math.exp(-time * 2.2)
  const tone = Math.sin(2 * Math.PI * frequency * time)
  const overtone = 0.25 * Math.sin(4 * Math.PI * frequency * time) * Math.exp(-time * 4)
  return volume * (tone + overtone)
}

/** The options with which ffmpeg reads a melody. */
export const melodyInput = (file) => ({ '-f': 'f32le', '-ar': SAMPLE_RATE, '-ac': 1, '-i': file })

/** Lets a computer voice read a lesson, above a very soft melody. `pinyin` is the text in Latin letters. */
export function recordLesson(pinyin, file, temporaryFile) {
  const voiceFile = `${temporaryFile}.wav`
  const melodyFile = `${temporaryFile}.raw`
  execFileSync('espeak-ng', ['-v', 'cmn-latn-pinyin+f2', '-s', '135', '-g', '3', '-w', voiceFile, pinyin])
  createMelody(melodyFile, readDuration(voiceFile) + 3, 0.8)
  const filters = [
    // The voice starts after 0.9 seconds. The filters make it sound warmer, as in a room, and equally loud in all lessons.
    '[0]adelay=900,highpass=f=90,lowpass=f=7000,equalizer=f=3200:t=q:w=1:g=-3,aecho=0.9:0.5:23|41:0.12|0.08,loudnorm=I=-18:TP=-2,aresample=24000[voice]',
    '[1]lowpass=f=2400,volume=0.22[tune]',
    '[voice][tune]amix=duration=longest:normalize=0,alimiter=limit=0.9',
  ]
  ffmpeg(
    { '-i': voiceFile },
    melodyInput(melodyFile),
    { '-filter_complex': filters.join(';'), '-ac': 1, '-c:a': 'libopus', '-b:a': '24k' },
    file,
  )
}

/** Creates the sample for users who haven't bought the course: the first 15 seconds, which fade out. */
export const createSample = (recording, file) =>
  ffmpeg({ '-i': recording, '-t': 15, '-af': 'afade=t=out:st=13.5:d=1.5', '-c:a': 'libopus', '-b:a': '24k' }, file)
