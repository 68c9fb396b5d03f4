import DOMPurify from 'dompurify'
import { runWhenIdle } from '@/utils/wait'
import { fitToScreen } from './fitToScreen'

/** Splits a list of names that are separated by spaces or line breaks. */
const toNames = (list: string) => list.trim().split(/\s+/)

const ALLOWED_TAGS = toNames(`
  a abbr address article aside audio b big blockquote br caption center cite code col colgroup dd del div dl dt em
  fieldset figcaption figure font footer h1 h2 h3 h4 h5 h6 header hr i img ins label legend li mark nav ol p pre q rp rt
  ruby s section small source span strike strong sub sup table tbody td tfoot th thead tr u ul video
`)
const ALLOWED_ATTRIBUTES = toNames(`
  align alt bgcolor border cellpadding cellspacing color colspan controls dir face height href loop muted poster preload
  rowspan size span src start style title type valign width
`)
const ALLOWED_STYLE_PROPERTIES = new Set(
  toNames(`
    align-items align-self
    background background-color background-image background-position background-repeat background-size
    border border-top border-right border-bottom border-left border-radius border-color border-style border-width
    border-collapse border-spacing
    color display
    flex flex-basis flex-direction flex-flow flex-grow flex-shrink flex-wrap
    font font-family font-size font-style font-weight
    gap height justify-content letter-spacing line-height list-style list-style-type
    margin margin-top margin-right margin-bottom margin-left
    padding padding-top padding-right padding-bottom padding-left
    max-width max-height object-fit text-align text-decoration text-indent vertical-align white-space width
    word-break word-spacing
  `),
)

/** Matches a `url()` that isn't an http address, scripts in CSS (`expression`), and escapes that could hide either. */
const UNSAFE_DECLARATION = /url\((?!\s*["']?(https?:)?\/\/)|expression|\\/i

/** Matches web addresses, except those of placeholder pictures such as `loading.png`. */
const REAL_PICTURE_URL = /^(https?:)?\/\/(?!.*(\.gif|\.svg|blank|gr[ae]y|holder|lazy|loading|pixel|spacer)[^/]*$)/i

/** Removes scripts and everything else that isn't text, pictures or media, and fits the rest to the screen. */
export function sanitizeHtml(html: string): string {
  const text = purify.sanitize(html, {
    ALLOWED_TAGS,
    ALLOWED_ATTR: ALLOWED_ATTRIBUTES,
    ALLOW_DATA_ATTR: false,
    ALLOW_ARIA_ATTR: false,
    RETURN_DOM: true,
  }) as HTMLElement
  fitToScreen(text)
  return text.innerHTML
}

const purify = DOMPurify(window)
purify.addHook('beforeSanitizeAttributes', (node) => {
  if (node.tagName !== 'IMG') return
  // Pages with lazy loading keep a picture's address in `data-src`. Their `src` is missing or leads to a placeholder.
  const lazySrc = node.getAttribute('data-src')
  const hasRealSrc = REAL_PICTURE_URL.test(node.getAttribute('src') ?? '')
  if (lazySrc && !hasRealSrc) node.setAttribute('src', lazySrc)
})
purify.addHook('uponSanitizeAttribute', (_, attribute) => {
  if (attribute.attrName === 'style') attribute.attrValue = sanitizeStyle(attribute.attrValue)
})
purify.addHook('afterSanitizeAttributes', (node) => {
  if (node.tagName === 'IMG') {
    node.setAttribute('loading', 'lazy')
    // Some picture hosts reject requests from other sites, which they know by the referrer.
    node.setAttribute('referrerpolicy', 'no-referrer')
  }
  if (node.tagName === 'VIDEO') node.setAttribute('playsinline', '')
  if (node.tagName === 'VIDEO' || node.tagName === 'AUDIO') node.setAttribute('controls', '')
})

/** Keeps the allowed declarations of a `style` attribute, and converts rpx to rem as the build does in style sheets. */
function sanitizeStyle(style: string): string {
  return style
    .split(';')
    .map((declaration) => declaration.trim())
    .filter(isAllowedDeclaration)
    .join(';')
    .replace(/(-?[\d.]+)rpx\b/g, (_, length: string) => `${Number(length) / 100}rem`)
}
function isAllowedDeclaration(declaration: string): boolean {
  const colon = declaration.indexOf(':')
  if (colon <= 0) return false
  const property = declaration.slice(0, colon).trim().toLowerCase()
  return ALLOWED_STYLE_PROPERTIES.has(property) && !UNSAFE_DECLARATION.test(declaration)
}

// DOMPurify's first run takes several times longer than later ones, so it happens before a text has to be shown.
runWhenIdle(() => sanitizeHtml('<p style="margin:0"><b>·</b></p>'))
