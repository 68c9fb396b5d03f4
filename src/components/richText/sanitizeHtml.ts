import DOMPurify from 'dompurify'
import { runWhenIdle } from '@/utils/wait'
import { ALLOWED_ATTRIBUTES, ALLOWED_TAGS } from './allowedHtml'
import { fitToScreen } from './fitToScreen'
import { removeUnreadableColors } from './readableColors'
import { sanitizeStyle } from './sanitizeStyle'

/**
 * Matches the file names of pictures that other sites show until they have loaded the real one. Some real pictures
 * match too. That does no harm, because `data-src` then leads to the same picture or is missing.
 */
const PLACEHOLDER_FILE_NAME = /\.gif|\.svg|blank|gr[ae]y|holder|lazy|loading|pixel|spacer/i

const purifier = DOMPurify(window)

purifier.addHook('beforeSanitizeAttributes', (node) => {
  if (node.tagName !== 'IMG') return
  // Sites with lazy loading keep a picture's URL in `data-src`. Their `src` is missing or leads to a placeholder.
  const lazySrc = node.getAttribute('data-src')
  const hasRealSrc = isRealPictureUrl(node.getAttribute('src') ?? '')
  if (lazySrc && !hasRealSrc) node.setAttribute('src', lazySrc)
})

purifier.addHook('uponSanitizeAttribute', (_, attribute) => {
  // DOMPurify then uses the changed value.
  if (attribute.attrName === 'style') attribute.attrValue = sanitizeStyle(attribute.attrValue)
})

purifier.addHook('afterSanitizeAttributes', (node) => {
  if (node.tagName === 'IMG') {
    node.setAttribute('loading', 'lazy')
    // Some picture hosts reject requests from other sites, which they recognize by the referrer.
    node.setAttribute('referrerpolicy', 'no-referrer')
  }
  if (node.tagName === 'VIDEO') {
    node.setAttribute('playsinline', '')
    node.setAttribute('controls', '')
  }
  if (node.tagName === 'AUDIO') node.setAttribute('controls', '')
})

/** Removes scripts and everything else that `allowedHtml.ts` doesn't list, and makes the rest readable on a phone. */
export function sanitizeHtml(html: string): string {
  const body = purifier.sanitize(html, {
    ALLOWED_TAGS,
    ALLOWED_ATTR: ALLOWED_ATTRIBUTES,
    ALLOW_DATA_ATTR: false,
    ALLOW_ARIA_ATTR: false,
    RETURN_DOM: true,
  }) as HTMLElement
  fitToScreen(body)
  removeUnreadableColors(body)
  return body.innerHTML
}

function isRealPictureUrl(url: string): boolean {
  const isWebUrl = /^(https?:)?\/\//i.test(url)
  const fileName = url.slice(url.lastIndexOf('/') + 1)
  return isWebUrl && !PLACEHOLDER_FILE_NAME.test(fileName)
}

// DOMPurify's first run takes several times longer than later ones, so it happens before a text has to be shown.
const warmUp = () => sanitizeHtml('<p style="margin:0"><b>·</b></p>')
runWhenIdle(warmUp)
