import { execFileSync } from 'node:child_process'
import { writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { ffmpeg, readDuration } from './ffmpeg.mjs'

const SAMPLE_RATE = 24_000

/** Notes as MIDI numbers: 69 is the A with 440 Hz, and 12 is an octave. */
const CHORDS = [
  [48, 64, 67, 72, 76],
  [45, 60, 64, 69, 72],
  [41, 60, 65, 69, 72],
  [43, 59, 62, 67, 74],
]

/** The order in which the notes of each chord are played: up and down. */
const NOTE_ORDER = [0, 1, 2, 3, 4, 3, 2, 1]

/** The music repeats these notes. */
const MELODY = CHORDS.flatMap((chord) => NOTE_ORDER.map((index) => chord[index]))

/** Notes overlap, because each lasts longer than the time until the next one starts. */
const NOTE_SECONDS = 2.4

/** No note starts at the very end, where it would be cut off. */
const SECONDS_WITHOUT_NEW_NOTE = 1
const VOLUME = 0.16

/** Writes a quiet melody to a file, as raw samples. `secondsPerNote` sets the tempo. */
export function createMelody(file, seconds, secondsPerNote) {
  const samples = new Float32Array(Math.ceil(seconds * SAMPLE_RATE))
  const lastStart = seconds - SECONDS_WITHOUT_NEW_NOTE
  for (let index = 0; index * secondsPerNote < lastStart; index++) {
    addNote(samples, MELODY[index % MELODY.length], index * secondsPerNote)
  }
  writeFileSync(file, samples)
}

/** Adds a note to what the samples already contain. */
function addNote(samples, midiNumber, startSeconds) {
  const frequency = 440 * 2 ** ((midiNumber - 69) / 12)
  const start = Math.round(startSeconds * SAMPLE_RATE)
  const end = Math.min(start + NOTE_SECONDS * SAMPLE_RATE, samples.length)
  for (let i = start; i < end; i++) {
    samples[i] += VOLUME * getMusicBoxAmplitude(frequency, (i - start) / SAMPLE_RATE)
  }
}

/** Returns the amplitude of a note that sounds like a music box: a tone with a short overtone, which both fade away. */
function getMusicBoxAmplitude(frequency, time) {
  const volume = Math.min(1, time / 0.012) * Math.exp(-time * 2.2)
  const tone = Math.sin(2 * Math.PI * frequency * time)
  const overtone = 0.25 * Math.sin(4 * Math.PI * frequency * time) * Math.exp(-time * 4)
  return volume * (tone + overtone)
}

/** Returns the options with which ffmpeg reads a melody. */
export const getMelodyInput = (file) => ({ '-f': 'f32le', '-ar': SAMPLE_RATE, '-ac': 1, '-i': file })

const VOICE_FILTERS = [
  'adelay=900', // The voice starts after 0.9 seconds.
  // Without the lowest and highest frequencies, and with a short echo, the voice sounds warmer.
  'highpass=f=90',
  'lowpass=f=7000',
  'equalizer=f=3200:t=q:w=1:g=-3',
  'aecho=0.9:0.5:23|41:0.12|0.08',
  'loudnorm=I=-18:TP=-2', // All lessons are equally loud.
  `aresample=${SAMPLE_RATE}`,
]

/** How long the melody continues after the voice has ended. */
const SECONDS_AFTER_VOICE = 3

/** Lets a computer voice read a lesson, above a very soft melody. `pinyin` is the text in Latin letters. */
export function recordLesson(pinyin, file, temporaryFolder) {
  const voiceFile = join(temporaryFolder, 'voice.wav')
  const melodyFile = join(temporaryFolder, 'melody.raw')
  // A female voice that reads pinyin, slowly and with short pauses between the words.
  execFileSync('espeak-ng', ['-v', 'cmn-latn-pinyin+f2', '-s', '135', '-g', '3', '-w', voiceFile, pinyin])
  createMelody(melodyFile, readDuration(voiceFile) + SECONDS_AFTER_VOICE, 0.8)
  const filters = [
    `[0]${VOICE_FILTERS.join(',')}[voice]`,
    '[1]lowpass=f=2400,volume=0.22[melody]',
    '[voice][melody]amix=duration=longest:normalize=0,alimiter=limit=0.9',
  ]
  ffmpeg(
    { '-i': voiceFile },
    getMelodyInput(melodyFile),
    { '-filter_complex': filters.join(';'), '-ac': 1, '-c:a': 'libopus', '-b:a': '24k' },
    file,
  )
}

/** Creates the sample for users who haven't bought the course: the first 15 seconds, which fade out. */
export const createSample = (recording, file) =>
  ffmpeg({ '-i': recording, '-t': 15, '-af': 'afade=t=out:st=13.5:d=1.5', '-c:a': 'libopus', '-b:a': '24k' }, file)
