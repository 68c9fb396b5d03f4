/** Tests the page with the personal data of a volunteer or a consultee. */

import { expect, test, vi } from 'vitest'
import { h } from 'vue'
import { RequestError } from '@/apis/http'
import { toPerson } from '@/features/archives/person'
import PersonPage from '@/features/archives/PersonPage.vue'
import { interceptBack } from '@/navigation'
import { feedback } from '@/platform/feedback'
import { runInPage } from '../support/runInPage'

/**
 * The sex comes after the spread, so that it replaces whatever `toPerson` returns for data without
 * one.
 */
const COMPLETE_PERSON = {
  ...toPerson({ name: '王晓梅', birthDate: 0, codeName: ['浙江省'], code: [330000], detailedAddress: '文三路' }),
  sex: '女' as const,
}

/**
 * Throws if no button has exactly this text. Within `vi.waitFor`, that means trying again until
 * the button appears.
 */
const tapButton = (text: string) =>
  [...document.querySelectorAll('button')].find((button) => button.textContent === text)!.click()

test('after saving, the user can leave the page without a warning, even if the data could not be reloaded', async () => {
  vi.stubGlobal('fetch', () => Promise.reject(new TypeError('no network'))) // The list of regions isn't needed.
  // The first call fills the page. Later ones fail, which includes the reload after saving.
  const load = vi.fn().mockResolvedValueOnce(COMPLETE_PERSON).mockRejectedValue(new RequestError('网络异常'))
  const component = () => h(PersonPage, { role: 'volunteer', editText: '编辑', load, save: async () => {} })
  await runInPage(() => {}, { component })
  await vi.waitFor(() => tapButton('编辑'))

  const nameField = document.querySelector<HTMLInputElement>('[placeholder="请输入姓名"]')!
  await vi.waitUntil(() => !nameField.disabled)
  nameField.value = '王小梅'
  // Setting `value` from a script fires no event, so without this Vue would not notice the change.
  nameField.dispatchEvent(new Event('input'))
  expect(interceptBack(), 'the change would be lost').toBe(true)
  // Declines to leave, so the page stays open with the change.
  feedback.dialogs[0].close({ confirmed: false, value: '' })

  tapButton('保存')
  await vi.waitFor(() => expect(feedback.toast?.text).toBe('保存成功'))
  // The button is back although the reload failed, so the page has left its editing mode.
  await vi.waitFor(() => tapButton('编辑'))
  expect(interceptBack()).toBe(false)
})
