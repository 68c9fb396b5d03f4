import { ALLOWED_STYLE_PROPERTIES } from './allowedHtml'

/** Matches a `url()` that isn't a web URL, such as `url(javascript:…)`. */
const UNSAFE_URL = /url\((?!\s*["']?(https?:)?\/\/)/i

/** Matches scripts in CSS (`expression`), and escapes, which could hide an unsafe word. */
const UNSAFE_CSS = /expression|\\/i

/** Matches what is left of a `url()` that contained a semicolon. It would make the next declarations invalid. */
const UNCLOSED_PARENTHESIS = /\([^)]*$/

/** 1 rem is 100 rpx, as in the app's own style sheets, in which the build converts the lengths. */
const RPX_PER_REM = 100

/** Keeps the allowed declarations of a `style` attribute, and converts their rpx to rem. */
export function sanitizeStyle(style: string): string {
  return style
    .split(';')
    .map((declaration) => declaration.trim())
    .filter(isAllowedDeclaration)
    .join(';')
    .replace(/(-?[\d.]+)rpx\b/g, (_, length: string) => `${Number(length) / RPX_PER_REM}rem`)
}

function isAllowedDeclaration(declaration: string): boolean {
  const colon = declaration.indexOf(':')
  if (colon <= 0) return false
  const property = declaration.slice(0, colon).trim().toLowerCase()
  const hasUnsafeValue = [UNSAFE_URL, UNSAFE_CSS, UNCLOSED_PARENTHESIS].some((pattern) => pattern.test(declaration))
  return ALLOWED_STYLE_PROPERTIES.includes(property) && !hasUnsafeValue
}
