import { expect, test } from 'vitest'
import { RequestError } from '@/apis/http'
import type { Rating } from '@/apis/records/tickets'
import { useRating } from '@/pages/profile/survey/useRating'
import { runInPage } from '../support/runInPage'
import { waitForPromises } from '../support/clock'

test('if the user has given a rating on another phone, the page shows that rating and the opinion that was not sent', async () => {
  const server: { savedRating?: Rating } = {}
  const { request, draft, shownRating, rejectedOpinion, submit } = await runInPage(() =>
    useRating({
      name: 'assistant',
      criteria: [{ key: 'assistant', label: '对助教的评价：' }],
      load: async () => ({ isOpen: true, saved: server.savedRating }),
      save: () => Promise.reject(new RequestError('您已评价过了', 'rejected', { code: 1, isSilent: true })),
    }),
  )
  await request.reload()
  Object.assign(draft.value, { assistant: 5, opinion: '声音小了点' })

  server.savedRating = { assistant: 4, opinion: '很耐心' }
  submit()
  await waitForPromises()
  expect(shownRating.value).toEqual({ assistant: 4, opinion: '很耐心' })
  expect(rejectedOpinion.value).toBe('声音小了点')
})
