import { expect, test } from 'vitest'
import { QR_CODE_STATUS } from '@/apis/records/account'
import { topPage } from '@/navigation'
import { emitPageEvent } from '@/navigation/page'
import { cleanCardPhone, useBusinessCard } from '@/pages/profile/peopleCard/useBusinessCard'
import { feedback } from '@/platform/feedback'
import { holdRequests } from '../support/heldRequests'
import { runInPage } from '../support/runInPage'

const { respond } = holdRequests()

async function openCard() {
  const businessCard = await runInPage(useBusinessCard)
  await respond('buessinessShow', { tel: '138', profession: '教师', address: '杭州' })
  return businessCard
}
/** The page loads the card again whenever it appears. */
const reopenPage = () => void emitPageEvent(topPage.value!, 'show', undefined)

test('a card without a phone number shows the phone number of the account', async () => {
  const { form } = await openCard()
  expect(form.telphone).toBe('138')
})

test('a card without a name is not saved', async () => {
  const { save } = await openCard()
  await save()
  expect(feedback.toast?.text).toBe('姓名不能为空')
})

test('when the card is loaded again, unsaved changes stay, while the status of the QR code is updated', async () => {
  const { card, form } = await openCard()
  form.realname = '小鹿'
  reopenPage()
  await respond('buessinessShow', { realname: '别人', qrStatus: QR_CODE_STATUS.PENDING })
  expect(form.realname).toBe('小鹿')
  expect(form.address).toBe('杭州')
  expect(card.data.value?.qrStatus).toBe(QR_CODE_STATUS.PENDING)
})

test('after the changes were saved, the form shows the card as it is loaded', async () => {
  const { form, save } = await openCard()
  form.realname = '小鹿'
  void save()
  expect(await respond('buessinessSetting')).toMatchObject({ realname: '小鹿', telphone: '138', beUse: '0' })
  reopenPage()
  await respond('buessinessShow', { realname: '陆晓雯' })
  expect(form.realname).toBe('陆晓雯')
})

test.each([
  { input: '138 0000 1000', expected: '13800001000' },
  { input: '+86 138-0000-1000', expected: '138-0000-1000' },
  { input: '65-81230000', expected: '65-81230000' },
  { input: '（010）6555 1234', expected: '01065551234' },
])('the phone number $input becomes $expected', ({ input, expected }) => {
  expect(cleanCardPhone(input)).toBe(expected)
})
