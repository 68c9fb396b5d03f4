import { getPictureUrl } from '@/config'

const TIMEOUT_MS = 15_000

/**
 * A picture that was shown on a page before may be cached without CORS headers, because many hosts send these only when
 * they are asked for. Such a copy can't be drawn on a canvas, so the picture has to be requested again.
 */
export const BYPASS_CACHE: RequestInit = { cache: 'reload' }

/** A picture for a poster didn't load. The message is meant for the user. */
export class ImageLoadError extends Error {
  constructor(
    public image: HTMLImageElement,
    public isTimeout = false,
  ) {
    super('图片加载失败')
  }
}

/**
 * Resolves as soon as the image can be drawn on a canvas, or rejects with an `ImageLoadError`.
 * Retries an image that has failed before.
 */
export async function waitForImage(image: HTMLImageElement, timeoutMs = TIMEOUT_MS): Promise<HTMLImageElement> {
  if (image.complete && image.naturalWidth) return image
  return waitForLoadEvent(image, timeoutMs).catch(async (error: ImageLoadError) => {
    const mayLackCorsHeaders = image.crossOrigin !== null && !error.isTimeout
    if (!mayLackCorsHeaders) throw error
    const response = await fetch(image.src, BYPASS_CACHE).catch(() => undefined)
    if (!response?.ok) throw error
    return waitForLoadEvent(image, timeoutMs)
  })
}

async function waitForLoadEvent(image: HTMLImageElement, timeoutMs: number): Promise<HTMLImageElement> {
  const listeners = new AbortController()
  let isTimeout = false
  const timer = setTimeout(() => {
    isTimeout = true
    image.dispatchEvent(new Event('error'))
  }, timeoutMs)
  try {
    return await new Promise((resolve, reject) => {
      image.addEventListener('load', () => resolve(image), listeners)
      image.addEventListener('error', () => reject(new ImageLoadError(image, isTimeout)), listeners)
      image.loading = 'eager'
      const hasFailedBefore = image.complete
      if (!hasFailedBefore) return
      // WebKit requests an address that has failed only if it is removed and set again.
      const { src } = image
      image.removeAttribute('src')
      image.src = src
    })
  } finally {
    clearTimeout(timer)
    listeners.abort()
  }
}

/** Loads a picture that can be drawn on a canvas. */
export function loadPicture(address: string, timeoutMs?: number): Promise<HTMLImageElement> {
  const image = new Image()
  image.crossOrigin = 'anonymous' // otherwise the browser refuses to export a canvas with a picture from another host
  image.src = getPictureUrl(address)
  return waitForImage(image, timeoutMs)
}

export const AVATAR_TIMEOUT_MS = 4000

/**
 * Loads an avatar, or resolves with nothing: its address stops working when its owner changes the picture in
 * WeChat. Posters are made without it then.
 */
export const loadAvatar = async (address?: string | null) =>
  address ? loadPicture(address, AVATAR_TIMEOUT_MS).catch(() => undefined) : undefined
