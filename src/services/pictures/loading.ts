import { getPictureUrl } from '@/config'
import { withTimeout } from '@/utils/wait'

const TIMEOUT_MS = 15_000

/** Shorter than for other images, because posters can be made without avatars. */
export const AVATAR_TIMEOUT_MS = 4000

/**
 * Makes `fetch` replace the browser's cached copy of an image. A copy that was shown on a page before may lack CORS
 * headers, because many hosts send these only when they are asked for. Such a copy can't be drawn on a canvas.
 */
export const BYPASS_CACHE: RequestInit = { cache: 'reload' }

/** An image for a poster didn't load. The message is meant for the user. */
export class ImageLoadError extends Error {
  constructor(
    public image: HTMLImageElement,
    public isTimeout = false,
  ) {
    super('图片加载失败')
  }
}

/**
 * Resolves as soon as the image can be drawn on a canvas, or rejects with an `ImageLoadError`. An image that fails, or
 * has failed before, is requested again. `timeoutMs` applies to each request.
 */
export async function waitForImage(image: HTMLImageElement, timeoutMs = TIMEOUT_MS): Promise<HTMLImageElement> {
  if (image.complete && image.naturalWidth) return image
  try {
    return await loadImage(image, timeoutMs)
  } catch (error) {
    const isTimeout = error instanceof ImageLoadError && error.isTimeout
    const needsCorsHeaders = image.crossOrigin !== null
    if (isTimeout || !needsCorsHeaders) throw error
    // The cached copy may lack the headers.
    const isRefreshed = await refreshCachedCopy(image.src, timeoutMs)
    if (!isRefreshed) throw error
    return loadImage(image, timeoutMs)
  }
}

/** Waits for an image that is loading. If it has failed, requests it again first. */
async function loadImage(image: HTMLImageElement, timeoutMs: number): Promise<HTMLImageElement> {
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

/** Returns whether the browser's cached copy of an image could be replaced in time. */
async function refreshCachedCopy(url: string, timeoutMs: number): Promise<boolean> {
  try {
    const response = await withTimeout(fetch(url, BYPASS_CACHE), timeoutMs, new Error('timeout'))
    return response.ok
  } catch {
    return false
  }
}

/** Creates an image element for this address, and resolves with it once it can be drawn on a canvas. */
export function loadPicture(address: string, timeoutMs?: number): Promise<HTMLImageElement> {
  const image = new Image()
  image.crossOrigin = 'anonymous' // otherwise the browser refuses to export a canvas with an image from another host
  image.src = getPictureUrl(address)
  return waitForImage(image, timeoutMs)
}

/**
 * Loads an avatar. Resolves with `undefined` if there is none, or if it can't be loaded: the address of an avatar stops
 * working when its owner chooses another one in WeChat.
 */
export async function loadAvatar(address?: string | null): Promise<HTMLImageElement | undefined> {
  if (!address) return undefined
  return loadPicture(address, AVATAR_TIMEOUT_MS).catch(() => undefined)
}
