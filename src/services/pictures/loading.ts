import { getPictureUrl } from '@/config'
import { withTimeout } from '@/utils/wait'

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
  try {
    return await waitForLoadEvent(image, timeoutMs)
  } catch (error) {
    const isTimeout = error instanceof ImageLoadError && error.isTimeout
    const mayLackCorsHeaders = image.crossOrigin !== null && !isTimeout
    const canRetry = mayLackCorsHeaders && (await refreshCachedCopy(image.src, timeoutMs))
    if (!canRetry) throw error
    return waitForLoadEvent(image, timeoutMs)
  }
}

async function waitForLoadEvent(image: HTMLImageElement, timeoutMs: number): Promise<HTMLImageElement> {
  const listeners = new AbortController()
  const { signal } = listeners
  let isTimeout = false
  const timer = setTimeout(() => {
    isTimeout = true
    // An event instead of a plain rejection, since the page has to learn of this, too: it may hide the image then.
    image.dispatchEvent(new Event('error'))
  }, timeoutMs)
  try {
    return await new Promise((resolve, reject) => {
      image.addEventListener('load', () => resolve(image), { signal })
      image.addEventListener('error', () => reject(new ImageLoadError(image, isTimeout)), { signal })
      image.loading = 'eager' // a lazy image doesn't load while it is outside the screen
      const hasFailedBefore = image.complete
      if (hasFailedBefore) requestAgain(image)
    })
  } finally {
    clearTimeout(timer)
    listeners.abort()
  }
}

/** WebKit requests an address that has failed only if it is removed and set again. */
function requestAgain(image: HTMLImageElement) {
  const { src } = image
  image.removeAttribute('src')
  image.src = src
}

/** Replaces the browser's cached copy of a picture. Returns whether that was possible in time. */
async function refreshCachedCopy(url: string, timeoutMs: number): Promise<boolean> {
  try {
    const response = await withTimeout(fetch(url, BYPASS_CACHE), timeoutMs, new Error('timeout'))
    return response.ok
  } catch {
    return false
  }
}

/** Loads a picture that can be drawn on a canvas. */
export function loadPicture(address: string, timeoutMs?: number): Promise<HTMLImageElement> {
  const image = new Image()
  image.crossOrigin = 'anonymous' // otherwise the browser refuses to export a canvas with a picture from another host
  image.src = getPictureUrl(address)
  return waitForImage(image, timeoutMs)
}

/** Shorter than for other pictures, because posters can be made without avatars. */
export const AVATAR_TIMEOUT_MS = 4000

/**
 * Loads an avatar. Resolves with `undefined` if there is none, or if it can't be loaded: the address of an avatar stops
 * working when its owner chooses another one in WeChat.
 */
export async function loadAvatar(address?: string | null): Promise<HTMLImageElement | undefined> {
  if (!address) return undefined
  return loadPicture(address, AVATAR_TIMEOUT_MS).catch(() => undefined)
}
