/** Files on the device, such as photos that the user has picked, and when they are released. */

import { callNative, isPackagedApp } from './bridge'

export interface LocalFile {
  /** A URL that images, players and `readFile` can load, in a browser a `blob:` URL. */
  path: string
  name: string
  /** In bytes. */
  size: number
  /** The MIME type, such as "image/png". */
  type: string
}

declare module './bridge' {
  interface BridgeCalls {
    /** Writes a file into the app's own documents and returns its path. */
    writeFile(file: { name: string; base64: string }): string
  }
}

/** Keeps the files that it needs for a while. Every page is a file owner, and releases its files when it closes. */
export interface FileOwner {
  addFile(path: string): void
}

type FileOwnerProvider = () => FileOwner | undefined
let provideFileOwner: FileOwnerProvider = () => undefined

/** Sets the function that returns the page on top, because this folder must not import pages. `src/app` calls this. */
export function setFileOwnerProvider(provider: FileOwnerProvider) {
  provideFileOwner = provider
}

/**
 * Returns the page on top, to which new files belong. Before you open a file picker, call this and pass the result to
 * `createLocalFile`: once the user has picked, another page may be on top.
 */
export const getFileOwner = () => provideFileOwner()

/** Makes a browser's file available as a local file. The browser holds it in memory until `releaseLocalFile`. */
export function createLocalFile(file: File, owner = getFileOwner()): LocalFile {
  const path = URL.createObjectURL(file)
  owner?.addFile(path)
  return { path, name: file.name, size: file.size, type: file.type }
}

/** Frees the memory of a file from `createLocalFile`. For other paths, this does nothing. */
export const releaseLocalFile = (path: string) => URL.revokeObjectURL(path)

/**
 * Writes the content of a base64 `data:` URL, such as a drawn poster, into a file and returns its path. Rejects if that
 * fails.
 */
export async function base64ToFile(dataUrl: string, name: string): Promise<string> {
  const base64 = dataUrl.slice(dataUrl.indexOf(',') + 1)
  if (isPackagedApp()) return callNative('writeFile', { name, base64 })
  // `atob` returns a string with one character for each byte.
  const bytes = Uint8Array.from(atob(base64), (character) => character.charCodeAt(0))
  const type = /^data:([^;,]+)/.exec(dataUrl)?.[1] ?? ''
  return createLocalFile(new File([bytes], name, { type })).path
}

/** Returns the content of a local file. Rejects if there is no such file. */
export async function readFile(path: string): Promise<Blob> {
  const response = await fetch(path)
  if (!response.ok) throw new Error(`No such file: ${path}`)
  return response.blob()
}
