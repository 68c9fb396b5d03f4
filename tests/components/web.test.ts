import { expect, test, vi } from 'vitest'
import { createMessageHandler } from '@/components/web/messages'
import { buildSiteAddress, appendUserData } from '@/utils/origins'
import { html, sendButton } from '../../server/core/webPage'

const OURS = 'https://ours.example'

test.each([
  [`${OURS}/a`, '?tel=%2B1%262&id='],
  [`${OURS}/a?b=1`, '&tel=%2B1%262&id='],
  ['HTTPS://OURS.example:443/#/page', '?tel=%2B1%262&id='],
  [`${OURS}@theirs.example/`, ''],
  [`${OURS}.theirs.example/`, ''],
  [`https://theirs.example/?${OURS}`, ''],
  ['http://ours.example/', ''],
  ['javascript:alert(1)', ''],
])('%s gets the member’s data as "%s"', (address, added) => {
  expect(appendUserData(address, ['', `${OURS}/shop`], { tel: '+1&2', id: undefined })).toBe(address + added)
})

test('a path from outside stays on its site', () => {
  const paths = ['/a?b=1', '@theirs.example/x', '.theirs.example', '']
  expect(paths.map((path) => buildSiteAddress(OURS, path))).toEqual([`${OURS}/a?b=1`, undefined, undefined, undefined])
})

test('a message runs only an operation of the table, and always with a record', () => {
  const setTitle = vi.fn()
  const obey = createMessageHandler({ setTitle })
  for (const callback of ['__proto__', '__defineGetter__', ['setTitle'], undefined]) obey({ callback })
  obey({ callback: 'setTitle', params: null })
  expect(setTitle.mock.calls).toEqual([[{}]])
})

test('the mock server’s pages take no value for markup', () => {
  const nasty = '"><img src=x>'
  const { text } = html`<p title="${nasty}">${[nasty, false, sendButton(nasty, { nasty })]}</p>`
  const { body } = new DOMParser().parseFromString(text, 'text/html')
  expect([...body.querySelectorAll('*')].map(({ tagName }) => tagName)).toEqual(['P', 'BUTTON'])
  expect(JSON.parse(body.querySelector('button')!.dataset.send!)).toEqual({ nasty })
})
