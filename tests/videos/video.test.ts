import { expect, test } from 'vitest'
import { UNAVAILABLE_VIDEO_ID } from '@/apis/records/videos'
import { toVideos } from '@/features/videos/video'

test('unavailable videos lose their data, and each has a key of its own', () => {
  // The server marks unavailable videos with this id, or sends no id.
  const page = { videoRecommendPojoList: [{ id: UNAVAILABLE_VIDEO_ID, videoName: '旧' }, {}] }
  const videos = [...toVideos(page, 1), ...toVideos(page, 2)]
  const keys = new Set(videos.map(({ key }) => key))
  expect(keys.size).toBe(4)
  expect(videos.some(({ videoName }) => videoName)).toBe(false)
})
