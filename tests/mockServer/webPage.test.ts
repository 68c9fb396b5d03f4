/*
 * Checks that `html` and `createMessageButton` escape the values inserted into them, by parsing
 * the markup and comparing its elements and data.
 */
import { expect, test } from 'vitest'
import { createMessageButton, html } from '../../server/core/webPage'

test('values in a web page of the mock server can’t contain HTML', () => {
  const injectedHtml = '"><img src=x>'
  const button = createMessageButton(injectedHtml, { field: injectedHtml })
  const { text } = html`<p title="${injectedHtml}">${[injectedHtml, false, button]}</p>`
  const { body } = new DOMParser().parseFromString(text, 'text/html')
  // An `img` element here would mean that the text became markup.
  expect([...body.querySelectorAll('*')].map(({ tagName }) => tagName)).toEqual(['P', 'BUTTON'])
  expect(JSON.parse(body.querySelector('button')!.dataset.send!)).toEqual({ field: injectedHtml })
})
