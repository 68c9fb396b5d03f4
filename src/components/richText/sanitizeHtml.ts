import DOMPurify from 'dompurify'
import { runWhenIdle } from '@/utils/wait'
import { fitToScreen } from './fitToScreen'

const ALLOWED_TAGS = (
  'a abbr address article aside audio b big blockquote br caption center cite code col colgroup dd del div dl dt em fieldset figcaption figure font footer ' +
  'h1 h2 h3 h4 h5 h6 header hr i img ins label legend li mark nav ol p pre q rp rt ruby s section small source span strike strong sub sup table tbody td tfoot th thead tr u ul video'
).split(' ')
const ALLOWED_ATTRIBUTES =
  'align alt bgcolor border cellpadding cellspacing color colspan controls dir face height href loop muted poster preload rowspan size span src start style title type valign width'.split(
    ' ',
  )
const ALLOWED_STYLE_PROPERTY =
  /^(align-(items|self)|background(-(color|image|position|repeat|size))?|border(-(top|right|bottom|left|radius|color|style|width|collapse|spacing))?|color|display|flex(-(basis|direction|flow|grow|shrink|wrap))?|font(-(family|size|style|weight))?|gap|height|justify-content|letter-spacing|line-height|list-style(-type)?|(margin|padding)(-(top|right|bottom|left))?|max-width|max-height|object-fit|text-(align|decoration|indent)|vertical-align|white-space|width|word-(break|spacing))$/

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
  return ALLOWED_STYLE_PROPERTY.test(property) && !UNSAFE_DECLARATION.test(declaration)
}

// DOMPurify's first run takes several times longer than later ones, so it happens before a text has to be shown.
runWhenIdle(() => sanitizeHtml('<p style="margin:0"><b>·</b></p>'))
