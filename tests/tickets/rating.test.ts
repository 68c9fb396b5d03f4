/** The page on which users rate their assistant and the class. */

import { expect, test } from 'vitest'
import { RequestError } from '@/apis/http'
import type { Rating } from '@/apis/records/tickets'
import { useRating } from '@/pages/profile/survey/useRating'
import { runInPage } from '../support/runInPage'
import { waitForPromises } from '../support/clock'

/** Submits a rating, which the server rejects, because the user has already given `savedRating` on another phone. */
async function submitSecondRating(rating: Rating, savedRating: Rating) {
  const server: { savedRating?: Rating } = {}
  const page = await runInPage(() =>
    useRating({
      draftName: 'assistant',
      criteria: [{ key: 'assistant', label: '对助教的评价：' }],
      load: async () => ({ canRate: true, saved: server.savedRating }),
      save: () => Promise.reject(new RequestError('您已评价过了', 'rejected', { code: 1, needsNoMessage: true })),
    }),
  )
  await page.request.reload()
  Object.assign(page.draft.value, rating)

  server.savedRating = savedRating
  page.submit()
  await waitForPromises()
  return page
}

test('if the user has given a rating on another phone, the page shows that rating and the opinion that was not sent', async () => {
  const savedRating = { assistant: 4, opinion: '很耐心' }
  const { shownRating, unsentOpinion } = await submitSecondRating({ assistant: 5, opinion: '声音小了点' }, savedRating)
  expect(shownRating.value).toEqual(savedRating)
  expect(unsentOpinion.value).toBe('声音小了点')
})

test('an opinion counts as sent if the server has only changed its line breaks', async () => {
  const savedRating = { assistant: 5, opinion: '很耐心<br>谢谢' }
  const { unsentOpinion } = await submitSecondRating({ assistant: 5, opinion: '很耐心\n谢谢' }, savedRating)
  expect(unsentOpinion.value).toBe('')
})
