import DOMPurify from 'dompurify'
import { whenIdle } from '@/utils/wait'

/** Members and editors write HTML; only what shows text, pictures and recordings gets onto the screen. */

const TAGS = (
  'a abbr address article aside audio b big blockquote br caption center cite code col colgroup dd del div dl dt em fieldset figcaption figure font footer ' +
  'h1 h2 h3 h4 h5 h6 header hr i img ins label legend li mark nav ol p pre q rp rt ruby s section small source span strike strong sub sup table tbody td tfoot th thead tr u ul video'
).split(' ')
const ATTRIBUTES =
  'align alt bgcolor border cellpadding cellspacing color colspan controls dir face height href loop muted poster preload rowspan size span src start style title type valign width'.split(
    ' ',
  )
const STYLES =
  /^(background-color|border(-(top|right|bottom|left|radius|color|style|width|collapse|spacing))?|color|display|font(-(family|size|style|weight))?|height|letter-spacing|line-height|list-style(-type)?|(margin|padding)(-(top|right|bottom|left))?|max-width|max-height|object-fit|overflow-wrap|text-(align|decoration|indent)|vertical-align|white-space|width|word-(break|wrap|spacing))$/

/** Keeps harmless declarations, and turns rpx into screen units as the build does for the app's own styles. */
function cleanStyle(style: string): string {
  return style
    .split(';')
    .map((part) => part.trim())
    .filter((part) => {
      const at = part.indexOf(':')
      return at > 0 && STYLES.test(part.slice(0, at).trim().toLowerCase()) && !/url\(|expression|\\/i.test(part)
    })
    .join(';')
    .replace(/(-?[\d.]+)rpx\b/g, (_, n: string) => `${Number(n) / 100}rem`)
}

const purify = DOMPurify(window)
purify.addHook('uponSanitizeAttribute', (_, data) => {
  if (data.attrName === 'style') data.attrValue = cleanStyle(data.attrValue)
})
purify.addHook('afterSanitizeAttributes', (node) => {
  if (node.tagName === 'IMG') node.setAttribute('loading', 'lazy')
  if (node.tagName === 'VIDEO') node.setAttribute('playsinline', '')
})

export const cleanHtml = (html: string): string =>
  purify.sanitize(html, {
    ALLOWED_TAGS: TAGS,
    ALLOWED_ATTR: ATTRIBUTES,
    ALLOW_DATA_ATTR: false,
    ALLOW_ARIA_ATTR: false,
  })

// The first cleaning costs several times what later ones do: better while the page waits for its record, or before the tap.
whenIdle(() => cleanHtml('<p style="margin:0"><b>·</b></p>'))
