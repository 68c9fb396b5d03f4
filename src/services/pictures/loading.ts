import { picture } from '@/config'

const PATIENCE_MS = 15_000

/**
 * Hosts often give a picture's leave for scripts only to a call that asks for it. Shown on a page before, it lies in the
 * phone's cache without.
 */
export const ANEW: RequestInit = { cache: 'reload' }

/** A picture that belongs into a poster didn't come. The message is for the member. */
export class MissingPicture extends Error {
  constructor(
    public image: HTMLImageElement,
    /** It neither came nor failed in time. */
    public late = false,
  ) {
    super('图片加载失败')
  }
}

/** Waits until a picture can be drawn. One that failed before is asked for again. */
export async function loaded(image: HTMLImageElement, patience = PATIENCE_MS): Promise<HTMLImageElement> {
  if (image.complete && image.naturalWidth) return image
  return settled(image, patience).catch(async (failure: MissingPicture) => {
    const mayBeRefused = image.crossOrigin !== null && !failure.late
    if (!mayBeRefused || !(await fetch(image.src, ANEW).catch(() => undefined))?.ok) throw failure
    return settled(image, patience)
  })
}

async function settled(image: HTMLImageElement, patience: number): Promise<HTMLImageElement> {
  const waiting = new AbortController()
  let late = false
  const timer = setTimeout(() => {
    late = true
    image.dispatchEvent(new Event('error'))
  }, patience)
  try {
    return await new Promise((done, fail) => {
      image.addEventListener('load', () => done(image), waiting)
      image.addEventListener('error', () => fail(new MissingPicture(image, late)), waiting)
      image.loading = 'eager'
      if (!image.complete) return
      // WebKit never asks again for an address that has failed, unless it was taken away in between.
      const { src } = image
      image.removeAttribute('src')
      image.src = src
    })
  } finally {
    clearTimeout(timer)
    waiting.abort()
  }
}

/** A picture for a canvas; without `crossOrigin` one from another host would forbid the export. */
export function loadPicture(address: string, patience?: number): Promise<HTMLImageElement> {
  const image = new Image()
  image.crossOrigin = 'anonymous'
  image.src = picture(address)
  return loaded(image, patience)
}

/** A portrait's address dies when its owner changes it in WeChat. A poster holds without it, and doesn't wait long. */
export const FACE_PATIENCE_MS = 4000
export const loadFace = async (address?: string | null) =>
  address ? loadPicture(address, FACE_PATIENCE_MS).catch(() => undefined) : undefined
