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

/** Rejects if there is no such file. */
export async function readFile(path: string): Promise<Blob> {
  const response = await fetch(path)
  if (!response.ok) throw new Error(`No such file: ${path}`)
  return response.blob()
}

/** What a file was created for. In the app, that is a page, which releases its files when it closes. */
export interface FileOwner {
  addFile(path: string): void
}

let findOwner: () => FileOwner | undefined = () => undefined

/** `src/app` sets the function that returns the page on top, because this layer knows no pages. */
export function setFileOwnerFinder(newFindOwner: typeof findOwner) {
  findOwner = newFindOwner
}

/**
 * Returns the owner of the files that are requested now. If the user picks them first, call this before: once the files
 * are picked, another page may be on top.
 */
export const getFileOwner = () => findOwner()

/** Makes a browser's file available as a local file. The browser holds it in memory until `releaseLocalFile`. */
export function createLocalFile(file: File, owner = getFileOwner()): LocalFile {
  const path = URL.createObjectURL(file)
  owner?.addFile(path)
  return { path, name: file.name, size: file.size, type: file.type }
}

/** Frees the memory of a file from `createLocalFile`. For other paths, this does nothing. */
export const releaseLocalFile = (path: string) => URL.revokeObjectURL(path)

/** Writes a `data:` URL, such as a drawn poster, into a file and returns its path. Rejects if that fails. */
export async function base64ToFile(dataUrl: string, name: string): Promise<string> {
  const base64 = dataUrl.slice(dataUrl.indexOf(',') + 1)
  if (isPackagedApp()) return callPhone('writeFile', { name, base64 })
  const bytes = Uint8Array.from(atob(base64), (character) => character.charCodeAt(0))
  const type = /^data:([^;,]+)/.exec(dataUrl)?.[1] ?? ''
  return createLocalFile(new File([bytes], name, { type })).path
}
