const ENTITIES: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;', "'": '&#39;' }

export const escapeHtml = (text: string) => text.replace(/[&<>"']/g, (character) => ENTITIES[character])

/** `RichText` turns the rpx into a length that browsers know. */
const IMAGE_STYLE = 'max-width:100%;height:auto;display:inline-block;margin:10rpx auto;'

/** Fits HTML from the server to the screen: no picture and no box is wider than the page. */
export function formatRichText(html?: string | null): string {
  if (!html) return ''
  return html
    .replace(/<img\b[^>]*>/gi, removeImageSize)
    .replace(/style="[^"]+"/gi, limitWidths)
    .replace(/<img/gi, `<img style="${IMAGE_STYLE}"`)
}

const removeImageSize = (tag: string) => tag.replace(/(style|width|height)\s*=\s*("[^"]+"|'[^']+')/gi, '')

/** Replaces `width`, but not `max-width`, `border-width` and the like. */
const limitWidths = (style: string) => style.replace(/([^\w-])width\s*:[^;"]*/gi, '$1max-width:100%')
