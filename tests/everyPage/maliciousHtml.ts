/** HTML with scripts, which the mock server adds to the texts in its responses. The app must not run any of them. */

import type { Page } from '@playwright/test'

/** Each script logs this text as an error, and the tests fail if the page has logged an error. */
const MARKER = 'malicious-html'

/** Contains backticks, because the attributes below need the double quotes. */
const SCRIPT = `console.error(\`${MARKER}\`)`

const MALICIOUS_HTML = [
  // Ends an attribute and a CSS value, in case the app has inserted the text there.
  `"');>`,
  `<img src="data:," onerror="${SCRIPT}">`,
  `<svg onload="${SCRIPT}"></svg>`,
  `<script>${SCRIPT}</script>`,
  `<iframe srcdoc="<script>${SCRIPT}</script>"></iframe>`,
  `<a href="javascript:${SCRIPT}">x</a>`,
  `<style>${MARKER}{}</style>`,
].join('')

/** Adds the HTML to all texts and URLs in a response, including those in strings that contain JSON. */
export function addMaliciousHtml(value: unknown): unknown {
  if (typeof value === 'string') return addToText(value)
  if (Array.isArray(value)) return value.map(addMaliciousHtml)
  if (typeof value !== 'object' || value === null) return value
  return Object.fromEntries(Object.entries(value).map(([name, content]) => [name, addMaliciousHtml(content)]))
}

/** Whether a text is a URL or an absolute path. */
const isUrl = (text: string) => /^(https?:\/\/|\/)\S*$/.test(text)

/** Whether a text is a number, date, id or token. Texts for users contain Chinese characters, so they never match. */
const isMachineReadable = (text: string) => /^[\w .,:+=*/-]*$/.test(text)

function addToText(text: string): string {
  // Many URLs also count as machine-readable, so they are checked first. What follows a "#" isn't sent to the server,
  // so a picture still loads.
  if (isUrl(text)) return `${text}#${MALICIOUS_HTML}`
  // If numbers, dates, ids or tokens contained HTML, the app would only show an error instead of the page.
  if (isMachineReadable(text)) return text
  // Some texts contain JSON. For all others, parsing fails.
  try {
    return JSON.stringify(addMaliciousHtml(JSON.parse(text)))
  } catch {
    return text + MALICIOUS_HTML
  }
}

/**
 * Finds elements that the malicious HTML has created, and that change styles or could still run a script, for example
 * after a tap. Returns a description of each: its tag name, attributes and text.
 */
export const findMaliciousElements = (page: Page) =>
  page.evaluate((marker) => {
    const selector = 'script, style, [onerror], [onload], [srcdoc], [href^="javascript:" i]'
    const descriptions = [...document.querySelectorAll(selector)].map(({ tagName, attributes, textContent }) => {
      const attributeValues = [...attributes].map(({ value }) => value)
      return [tagName, ...attributeValues, textContent].join(' ')
    })
    return descriptions.filter((description) => description.includes(marker))
  }, MARKER)
