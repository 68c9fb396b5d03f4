import { expect, test } from 'vitest'
import { QR_CODE_STATUS } from '@/apis/records/account'
import { cleanCardPhone, useBusinessCard } from '@/pages/profile/peopleCard/useBusinessCard'
import { feedback } from '@/platform/feedback'
import { holdRequests } from '../support/heldRequests'
import { returnToPage, runInPage } from '../support/runInPage'

// The server's names for the endpoints and fields contain typos, such as `buessinessShow` and `telphone`.

const { respond, getPendingEndpoints } = holdRequests()

/** Opens a card that has neither a name nor a phone number. */
async function openCard() {
  const businessCard = await runInPage(useBusinessCard)
  // `tel` is the phone number of the account. That of the card would be `telphone`.
  await respond('buessinessShow', { tel: '138', profession: '教师', address: '杭州' })
  return businessCard
}

test('a card without a phone number shows the phone number of the account', async () => {
  const { form } = await openCard()
  expect(form.telphone).toBe('138')
})

test('a card without a name is not saved', async () => {
  const { save } = await openCard()
  await save()
  expect(feedback.toast?.text).toBe('姓名不能为空')
  expect(getPendingEndpoints()).toEqual([])
})

test('when the card is loaded again, unsaved changes stay, while the status of the QR code is updated', async () => {
  const { cardRequest, form } = await openCard()
  form.realname = '小鹿'
  returnToPage()
  await respond('buessinessShow', { realname: '别人', qrStatus: QR_CODE_STATUS.PENDING })
  expect(form.realname).toBe('小鹿')
  expect(form.address).toBe('杭州')
  expect(cardRequest.data.value?.qrStatus).toBe(QR_CODE_STATUS.PENDING)
})

test('after the changes were saved, the form shows the reloaded card', async () => {
  const { form, save } = await openCard()
  form.realname = '小鹿'
  const saving = save()
  const savedFields = await respond('buessinessSetting') // Resolves with the fields of the request.
  const HIDDEN_FROM_FANS = '0'
  expect(savedFields).toMatchObject({ realname: '小鹿', telphone: '138', beUse: HIDDEN_FROM_FANS })
  await saving
  returnToPage()
  await respond('buessinessShow', { realname: '陆晓雯' })
  expect(form.realname).toBe('陆晓雯')
})

test.each([
  { input: '138 0000 1000', expected: '13800001000' },
  { input: '+86 138-0000-1000', expected: '138-0000-1000' },
  { input: '65-81230000', expected: '65-81230000' },
  { input: '（010）6555 1234', expected: '01065551234' },
  { input: '8613 5000', expected: '86135000' }, // A landline number that begins like a country code.
])('a phone number keeps only digits and hyphens, without +86: $input becomes $expected', ({ input, expected }) => {
  expect(cleanCardPhone(input)).toBe(expected)
})
