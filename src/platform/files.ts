import { callPhone, isPackagedApp } from './bridge'

/** A file on the device. `path` is an address that images, players and `readFile` can load. */
export interface LocalFile {
  path: string
  name: string
  size: number
  type: string
}

declare module './bridge' {
  interface BridgeCalls {
    /** Writes a file into the app's own documents and returns its path. */
    writeFile(file: { name: string; base64: string }): string
  }
}

export async function readFile(path: string): Promise<Blob> {
  const response = await fetch(path)
  if (!response.ok) throw new Error(`No such file: ${path}`)
  return response.blob()
}

/** Called before files are created; the function that it returns receives the path of each of them. */
type FileTracker = () => (path: string) => void
let startTracking: FileTracker = () => () => {}

/**
 * A browser holds created files in memory until `releaseLocalFile`. The app tracks them here, to release them when the page
 * closes that was on top when they were requested.
 */
export function trackLocalFiles(tracker: FileTracker) {
  startTracking = tracker
}

/**
 * Returns a function that makes browser files available as local files. Get it when the user is asked for files, because
 * by the time the files are ready another page may be on top.
 */
export function localFileCreator(): (file: File) => LocalFile {
  const trackPath = startTracking()
  return (file) => {
    const path = URL.createObjectURL(file)
    trackPath(path)
    return { path, name: file.name, size: file.size, type: file.type }
  }
}

export const createLocalFile = (file: File) => localFileCreator()(file)

/** Frees the memory of a file that the browser created. Other paths are left alone. */
export const releaseLocalFile = (path: string) => URL.revokeObjectURL(path)

/** Writes a `data:` address, such as a drawn poster, into a file and returns its path. Rejects if that fails. */
export async function base64ToFile(dataUrl: string, name: string): Promise<string> {
  const base64 = dataUrl.slice(dataUrl.indexOf(',') + 1)
  if (isPackagedApp()) return callPhone('writeFile', { name, base64 })
  const bytes = Uint8Array.from(atob(base64), (char) => char.charCodeAt(0))
  const type = /^data:([^;,]+)/.exec(dataUrl)?.[1] ?? ''
  return createLocalFile(new File([bytes], name, { type })).path
}
