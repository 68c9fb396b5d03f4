import type { Page } from '@playwright/test'

/**
 * HTML with scripts, which the mock server adds to all texts in its responses. The app must not run any of them. Each script logs
 * an error with this marker, which fails the test.
 */
const MARKER = 'malicious-html'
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

/** Adds the HTML to all texts and URLs of a response, also to those in JSON that is sent as a string. */
export function addMaliciousHtml(value: unknown): unknown {
  if (typeof value === 'string') return addToText(value)
  if (Array.isArray(value)) return value.map(addMaliciousHtml)
  if (typeof value !== 'object' || value === null) return value
  return Object.fromEntries(Object.entries(value).map(([name, content]) => [name, addMaliciousHtml(content)]))
}

const isUrl = (text: string) => /^(https?:\/)?\/\S*$/.test(text)
const isCode = (text: string) => /^[\w .,:+=*/-]*$/.test(text)

function addToText(text: string): string {
  // After a "#", the URL still leads to its picture.
  if (isUrl(text)) return `${text}#${MALICIOUS_HTML}`
  // With other numbers, dates, codes and tokens, a page would only show an error instead of its texts.
  if (isCode(text)) return text
  try {
    return JSON.stringify(addMaliciousHtml(JSON.parse(text)))
  } catch {
    return text + MALICIOUS_HTML
  }
}

/**
 * Returns the elements that contain a part of the HTML, and that could still run a script or change styles, for example after a
 * tap.
 */
export const findMaliciousElements = (page: Page) =>
  page.evaluate((marker) => {
    const selector = 'script, style, [onerror], [onload], [srcdoc], [href^="javascript:" i]'
    const elements = [...document.querySelectorAll(selector)].map(({ tagName, attributes, textContent }) => {
      const attributeValues = [...attributes].map(({ value }) => value)
      return [tagName, ...attributeValues, textContent].join(' ')
    })
    return elements.filter((element) => element.includes(marker))
  }, MARKER)
