import { bridge } from './bridge'

/** A file on the phone. Pictures, players and `readFile` take its `path` as it is. */
export interface LocalFile {
  path: string
  name: string
  size: number
  type: string
}

declare module './bridge' {
  interface BridgeCalls {
    /** Writes into the app's own documents and answers the file's path. */
    writeFile: { send: { name: string; base64: string }; answer: string }
  }
}

export async function readFile(path: string): Promise<Blob> {
  const answer = await fetch(path)
  if (!answer.ok) throw new Error(`No such file: ${path}`)
  return answer.blob()
}

let holder = () => (_path: string) => {}
/** The app says who holds the files that are asked for now, and hears of each when it has come. */
export function onFileKept(ask: typeof holder) {
  holder = ask
}

/** A browser holds files in memory, until the page is closed that is on top now. They may come later. */
export function fileKeeper() {
  const hold = holder()
  return (file: File): LocalFile => {
    const path = URL.createObjectURL(file)
    hold(path)
    return { path, name: file.name, size: file.size, type: file.type }
  }
}
export const keepFile = (file: File) => fileKeeper()(file)

/** Lets go of a kept file. A file on the phone or an address on the web stays as it is. */
export const releaseFile = (path: string) => URL.revokeObjectURL(path)

/** Writes a `data:` address, such as a drawn poster, into a file and answers its path. Fails when it couldn't be written. */
export async function base64ToFile(data: string, name: string): Promise<string> {
  const at = data.indexOf(',')
  const base64 = data.slice(at + 1)
  if (bridge()) return bridge()!.call('writeFile', { name, base64 })
  const bytes = Uint8Array.from(atob(base64), (char) => char.charCodeAt(0))
  return keepFile(new File([bytes], name, { type: /^data:([^;,]+)/.exec(data)?.[1] ?? '' })).path
}
