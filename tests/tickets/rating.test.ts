import { expect, test } from 'vitest'
import { RequestError } from '@/apis/http'
import type { Rating } from '@/apis/records/tickets'
import { useRating } from '@/pages/profile/survey/useRating'
import { wait } from '@/utils/wait'
import { runInPage } from '../support/runInPage'

test('a rating that comes too late shows the one before, and what was written for it', async () => {
  const server: { saved?: Rating } = {}
  const { request, draft, shownRating, rejectedOpinion, submit } = await runInPage(() =>
    useRating({
      name: 'assistant',
      criteria: [{ key: 'assistant', label: '对助教的评价：' }],
      load: async () => ({ isOpen: true, ...server }),
      save: () => Promise.reject(new RequestError('您已评价过了', 'rejected', { code: 1, isSilent: true })),
    }),
  )
  await request.reload()
  Object.assign(draft.value, { assistant: 5, opinion: '声音小了点' })
  server.saved = { assistant: 4, opinion: '很耐心' } // by another phone
  submit()
  await wait(0)
  expect([shownRating.value, rejectedOpinion.value]).toEqual([{ assistant: 4, opinion: '很耐心' }, '声音小了点'])
})
