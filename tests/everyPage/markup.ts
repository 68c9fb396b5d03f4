import type { Page } from '@playwright/test'

/** Hostile markup for the texts of the mock server. Whatever of it runs logs an error, and that fails its test. */

const RUN = 'console.error(`markup-ran`)'

/** It leaves an attribute and a style first, then tries each way in. */
export const MARKUP = [
  `"');>`,
  `<img src="data:," onerror="${RUN}">`,
  `<svg onload="${RUN}"></svg>`,
  `<script>${RUN}</script>`,
  `<iframe srcdoc="<script>${RUN}</script>"></iframe>`,
  `<a href="javascript:${RUN}">x</a>`,
  `<style>markup-ran{}</style>`,
].join('')

const isAddress = (text: string) => /^(https?:\/)?\/\S*$/.test(text)
/** Numbers, dates, codes and tokens steer a page: with markup in them it would draw its failure and none of its texts. */
const isCode = (text: string) => /^[\w .,:+=*/-]*$/.test(text)

function inText(text: string): string {
  // Behind a "#" the address still finds its picture.
  if (isAddress(text)) return `${text}#${MARKUP}`
  if (isCode(text)) return text
  try {
    return JSON.stringify(withMarkup(JSON.parse(text)))
  } catch {
    return text + MARKUP
  }
}

/** The answer with markup in all its words and addresses, also in those that travel as JSON inside a text. */
export function withMarkup(value: unknown): unknown {
  if (typeof value === 'string') return inText(value)
  if (Array.isArray(value)) return value.map(withMarkup)
  if (typeof value !== 'object' || value === null) return value
  return Object.fromEntries(Object.entries(value).map(([name, one]) => [name, withMarkup(one)]))
}

/** What of it has become part of the page and could still run or restyle it, by a tap for instance. */
export const liveMarkup = (page: Page) =>
  page.evaluate(() =>
    [...document.querySelectorAll('script, style, [onerror], [onload], [srcdoc], [href^="javascript:" i]')]
      .map(({ tagName, attributes, textContent }) =>
        [tagName, ...[...attributes].map(({ value }) => value), textContent].join(' '),
      )
      .filter((found) => found.includes('markup-ran')),
  )
