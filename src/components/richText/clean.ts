import DOMPurify from 'dompurify'
import { whenIdle } from '@/utils/wait'
import { fitToScreen } from './fit'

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
  /^(align-(items|self)|background(-(color|image|position|repeat|size))?|border(-(top|right|bottom|left|radius|color|style|width|collapse|spacing))?|color|display|flex(-(basis|direction|flow|grow|shrink|wrap))?|font(-(family|size|style|weight))?|gap|height|justify-content|letter-spacing|line-height|list-style(-type)?|(margin|padding)(-(top|right|bottom|left))?|max-width|max-height|object-fit|text-(align|decoration|indent)|vertical-align|white-space|width|word-(break|spacing))$/

/** Addresses that are no pictures on the web, and what old browsers would run. */
const UNSAFE = /url\((?!\s*["']?(https?:)?\/\/)|expression|\\/i

/** On the web, and by its name no box that holds the place of one. */
const PICTURE = /^(https?:)?\/\/(?!.*(\.gif|\.svg|blank|gr[ae]y|holder|lazy|loading|pixel|spacer)[^/]*$)/i

/** Keeps harmless declarations, and turns rpx into screen units as the build does for the app's own styles. */
function cleanStyle(style: string): string {
  return style
    .split(';')
    .map((part) => part.trim())
    .filter((part) => {
      const at = part.indexOf(':')
      return at > 0 && STYLES.test(part.slice(0, at).trim().toLowerCase()) && !UNSAFE.test(part)
    })
    .join(';')
    .replace(/(-?[\d.]+)rpx\b/g, (_, n: string) => `${Number(n) / 100}rem`)
}

const purify = DOMPurify(window)
purify.addHook('beforeSanitizeAttributes', (node) => {
  // Article editors leave the picture's address here until a script of theirs shows it. Till then there is none, or a grey box.
  const isLate = node.tagName === 'IMG' && !PICTURE.test(node.getAttribute('src') ?? '')
  const late = isLate && node.getAttribute('data-src')
  if (late) node.setAttribute('src', late)
})
purify.addHook('uponSanitizeAttribute', (_, data) => {
  if (data.attrName === 'style') data.attrValue = cleanStyle(data.attrValue)
})
purify.addHook('afterSanitizeAttributes', (node) => {
  if (node.tagName === 'IMG') {
    node.setAttribute('loading', 'lazy')
    node.setAttribute('referrerpolicy', 'no-referrer') // hosts of articles refuse pictures to other sites
  }
  if (node.tagName === 'VIDEO') node.setAttribute('playsinline', '')
  if (/^(AUDIO|VIDEO)$/.test(node.tagName)) node.setAttribute('controls', '')
})

export function cleanHtml(html: string): string {
  const text = purify.sanitize(html, {
    ALLOWED_TAGS: TAGS,
    ALLOWED_ATTR: ATTRIBUTES,
    ALLOW_DATA_ATTR: false,
    ALLOW_ARIA_ATTR: false,
    RETURN_DOM: true,
  }) as HTMLElement
  fitToScreen(text)
  return text.innerHTML
}

// The first cleaning costs several times what later ones do: better while the page waits for its record, or before the tap.
whenIdle(() => cleanHtml('<p style="margin:0"><b>·</b></p>'))
