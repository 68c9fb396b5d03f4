import { expect, test, vi } from 'vitest'
import { shallowRef } from 'vue'
import { attachVideoSource } from '@/components/video/attachVideoSource'
import { useVideoSource } from '@/components/video/useVideoSource'
import { runInPage } from '../support/runInPage'

vi.mock('@/components/video/attachVideoSource', () => ({ attachVideoSource: vi.fn(() => () => {}) }))

/** Returns the callbacks for the source that the video was given last. */
function getSourceCallbacks() {
  const [, , callbacks] = vi.mocked(attachVideoSource).mock.lastCall!
  return callbacks
}

const getSource = () => ({ fileUrl: '/a.mp4?sign=1' })

test('a video plays even if its element appears only after the tap on the play button', async () => {
  const element = document.createElement('video')
  element.play = vi.fn(async () => {})
  const video = shallowRef<HTMLVideoElement | null>(null)
  const { play } = await runInPage(() => useVideoSource(video, getSource))
  play()
  video.value = element
  getSourceCallbacks().onReady()
  expect(element.play).toHaveBeenCalledOnce()
})

test('the error appears again if a retry finds neither new URLs nor a working video', async () => {
  const video = shallowRef(document.createElement('video'))
  const refreshUrls = () => Promise.reject(new Error('offline'))
  const { retry, hasFailed } = await runInPage(() => useVideoSource(video, getSource, { refreshUrls }))
  getSourceCallbacks().onError()
  expect(hasFailed.value).toBe(true)

  await retry()
  expect(hasFailed.value).toBe(false)
  getSourceCallbacks().onError()
  expect(hasFailed.value).toBe(true)
})
