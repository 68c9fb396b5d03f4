import { execFileSync } from 'node:child_process'

/** Runs ffmpeg. Each argument is a string, or an object such as `{ '-t': 15 }`. */
export function ffmpeg(...args) {
  const options = args.flatMap((arg) => (typeof arg === 'string' ? arg : Object.entries(arg).flat().map(String)))
  execFileSync('ffmpeg', ['-y', '-loglevel', 'error', ...options])
}

/** Returns the length of a recording in seconds. */
export function readDuration(file) {
  const options = ['-v', 'error', '-show_entries', 'format=duration', '-of', 'csv=p=0']
  return Number(execFileSync('ffprobe', [...options, file]).toString())
}
