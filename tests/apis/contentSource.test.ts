import { expect, test, vi } from 'vitest'
import { CONTENT_SOURCE, contentSource } from '@/apis/contentSource'
import { POST } from '@/apis/http'
import { sendMessage } from '@/apis/lessons'

vi.mock('@/apis/http', () => ({ POST: vi.fn() }))

const LESSON_ID = 12
const OTHER_LESSON_ID = 13

test.each([
  { case: 'the user found this lesson by a search', foundLessonId: LESSON_ID, sentSource: CONTENT_SOURCE.SEARCH },
  { case: 'the user found another lesson by a search', foundLessonId: OTHER_LESSON_ID, sentSource: '' },
  { case: 'nothing is known about how the user found a lesson', foundLessonId: undefined, sentSource: '' },
])('homework is sent with the source "$sentSource" if $case', ({ foundLessonId, sentSource }) => {
  contentSource.remove()
  if (foundLessonId) contentSource.set({ pkId: foundLessonId, subTypeOfResource: CONTENT_SOURCE.SEARCH })

  // Ids from a link are strings.
  const fields = { pkId: String(LESSON_ID), subTypeOfResource: 'from the caller' }
  sendMessage(fields)
  expect(POST).toHaveBeenLastCalledWith(expect.any(String), { ...fields, subTypeOfResource: sentSource }, {})
  expect(fields.subTypeOfResource).toBe('from the caller')
})
