import { expect, test, vi } from 'vitest'
import { selfCheckIntroduce } from '@/apis/growth'
import { RESPONSE_CODE } from '@/apis/http'
import { useRequestWithPhone } from '@/features/selfCheck/useRequestWithPhone'
import * as navigation from '@/navigation'
import { phonePrompt } from '@/store/gate'
import { advanceTime } from '../support/clock'
import { holdRequests } from '../support/heldRequests'
import { runInPage } from '../support/runInPage'

/** Data that the server only gives to users with a phone number. */

const { respond, respondWith, loseResponse } = holdRequests()

const ENDPOINT = 'selfCheckIntroduce'
const REJECTION = { code: 1, msg: '自检表不存在' }
const PHONE_REQUIRED = { code: RESPONSE_CODE.NO_PHONE, msg: '' }

async function openPage() {
  const back = vi.spyOn(navigation, 'back')
  phonePrompt.isShown = false
  const request = await runInPage(() =>
    useRequestWithPhone(() => selfCheckIntroduce({ id: 1 }), { leavePageWhenRejected: true }),
  )
  return { request, back }
}

test('the page closes after a rejection, once the user has read the message', async () => {
  const { back } = await openPage()
  await respondWith(ENDPOINT, REJECTION)
  expect(back).not.toHaveBeenCalled()
  await advanceTime(1500)
  expect(back).toHaveBeenCalledOnce()
})

test('the page stays open after a network error', async () => {
  const { back } = await openPage()
  await loseResponse(ENDPOINT)
  await advanceTime(1500)
  expect(back).not.toHaveBeenCalled()
})

test('the page stays open if it has loaded, and a reload is rejected', async () => {
  const { request, back } = await openPage()
  await respond(ENDPOINT, { name: '健康自检表' })
  void request.reload()
  await respondWith(ENDPOINT, REJECTION)
  await advanceTime(1500)
  expect(back).not.toHaveBeenCalled()
  expect(request.data.value).toEqual({ name: '健康自检表' })
})

test('the page asks for a phone number, and stays open', async () => {
  const { back } = await openPage()
  await respondWith(ENDPOINT, PHONE_REQUIRED)
  await advanceTime(1500)
  expect(phonePrompt).toMatchObject({ isShown: true, isMandatory: true })
  expect(back).not.toHaveBeenCalled()
})
