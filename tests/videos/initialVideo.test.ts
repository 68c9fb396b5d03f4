/** Which video the video tab starts with, after another page has stored one for it. */

import { beforeEach, expect, test } from 'vitest'
import { storage } from '@/platform/storage'
import { takeInitialVideo } from '@/services/shortVideos'

// The last check compares every stored key, so a key left over from an earlier case would make it
// fail. The second case, for example, leaves `skip_videoList_commentId` behind.
beforeEach(() => storage.clear())

test.each([
  {
    title: 'a video with a comment is read and removed',
    stored: { videoId: '12', commentId: 5, isSearch: 12 },
    expected: { videoId: 12, commentId: 5, isFromSearch: true },
    remainingKeys: [],
  },
  {
    title: 'a comment without a video stays stored',
    stored: { commentId: 5 },
    expected: { isFromSearch: false },
    remainingKeys: ['skip_videoList_commentId'],
  },
  {
    title: 'the id 0 counts as no video, and stays stored',
    stored: { videoId: 0 },
    expected: { isFromSearch: false },
    remainingKeys: ['skip_videoList_videoId'],
  },
  {
    title: 'an invalid id is removed',
    stored: { videoId: { a: 1 } },
    expected: { isFromSearch: false },
    remainingKeys: [],
  },
])('$title', ({ stored, expected, remainingKeys }) => {
  // The table leaves out the prefix: `videoId` is stored as `skip_videoList_videoId`.
  for (const [field, value] of Object.entries(stored)) storage.set(`skip_videoList_${field}`, value)
  // `toEqual` ignores properties that are undefined, so the result may hold `videoId: undefined`
  // where the table expects no id.
  expect(takeInitialVideo()).toEqual(expected)
  expect(storage.keys()).toEqual(remainingKeys)
})
