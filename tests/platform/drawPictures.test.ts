/** Pages turn elements, such as a poster, into pictures. */

import { afterEach, expect, test, vi } from 'vitest'
import { drawPng, elementToPng, ImageLoadError, waitForImage } from '@/services/pictures'

/**
 * `vi.mock` is moved above the imports, so the list that its factory uses is created by
 * `vi.hoisted`, which is moved up as well.
 */
const canvases = vi.hoisted(() => [] as HTMLCanvasElement[])
vi.mock('modern-screenshot', () => ({
  /** Draws an element with an image that can't be loaded. */
  async domToCanvas(_element: Element, { fetch }: { fetch: { placeholderImage(image: HTMLImageElement): string } }) {
    // The size must not be zero here, or the test couldn't tell a freed canvas from an untouched
    // one.
    const canvas = Object.assign(document.createElement('canvas'), { width: 100, height: 100 })
    canvases.push(canvas)
    fetch.placeholderImage(new Image())
    return canvas
  },
}))

afterEach(() => vi.useRealTimers())

test('if an image is missing, the memory of all canvases is freed, since iOS limits it', async () => {
  await expect(elementToPng(document.createElement('div'), 1)).rejects.toThrow(ImageLoadError)
  // Only the mock fills this list, so two entries mean that the element is drawn twice before the
  // error. Both canvases have to be emptied, not just the last.
  expect(canvases.map(({ width, height }) => [width, height])).toEqual([
    [0, 0],
    [0, 0],
  ])
})

test('if iOS has no memory left for a canvas, the error has a message for the user', async () => {
  vi.spyOn(HTMLCanvasElement.prototype, 'getContext').mockReturnValueOnce(null)
  await expect(drawPng(100, 100, () => {})).rejects.toThrow('图片过大')
})

test('an image that has failed is given up if its host doesn’t respond to the second request either', async () => {
  const TIMEOUT_MS = 4000
  vi.useFakeTimers()
  vi.stubGlobal('fetch', () => new Promise(() => {}))
  const image = new Image()
  image.crossOrigin = 'anonymous'
  // An image without a source counts as complete, so this makes `waitForImage` wait.
  Object.defineProperty(image, 'complete', { value: false })
  const onFailed = vi.fn()
  // The handler is attached before the event, so that the rejection is never unhandled.
  waitForImage(image, TIMEOUT_MS).catch(onFailed)
  image.dispatchEvent(new Event('error'))
  await vi.advanceTimersByTimeAsync(TIMEOUT_MS)
  expect(onFailed).toHaveBeenCalledWith(expect.any(ImageLoadError))
})
