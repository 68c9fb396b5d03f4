/**
 * Converts a text by the platform's editors to HTML. Their notation is a small part of Markdown:
 *
 *     ## Heading
 *     - item of a list
 *     1. item of a numbered list
 *     ![sleep-3]
 *     A paragraph with **bold text** and a [link](/pages/index/Index).
 *
 * `![sleep-3]` stands for the picture `/static/cover/sleep-3.png` of the server at `origin`. Every line is a paragraph
 * or an item of its own, so texts contain no empty lines. HTML in the text isn't escaped: don't use this for users'
 * texts.
 */
export function toHtml(text: string, origin: string): string {
  let html = ''
  let openListTag: ListTag | undefined
  for (const line of text.trim().split('\n')) {
    const { listTag, element } = convertLine(line, origin)
    if (listTag !== openListTag) {
      if (openListTag) html += `</${openListTag}>`
      if (listTag) html += `<${listTag}>`
      openListTag = listTag
    }
    html += element
  }
  if (openListTag) html += `</${openListTag}>`
  return html
}

type ListTag = 'ul' | 'ol'

const PICTURE = /^!\[(.+)\]$/
const NUMBERED_ITEM = /^\d+\. /

function convertLine(line: string, origin: string): { element: string; listTag?: ListTag } {
  const pictureName = PICTURE.exec(line)?.[1]
  if (pictureName) return { element: `<p><img src="${origin}/static/cover/${pictureName}.png" alt=""></p>` }
  if (line.startsWith('## ')) return { element: `<h3>${convertInline(line.slice(3))}</h3>` }
  if (line.startsWith('- ')) return { element: `<li>${convertInline(line.slice(2))}</li>`, listTag: 'ul' }
  if (NUMBERED_ITEM.test(line)) {
    return { element: `<li>${convertInline(line.replace(NUMBERED_ITEM, ''))}</li>`, listTag: 'ol' }
  }
  return { element: `<p>${convertInline(line)}</p>` }
}

const BOLD_TEXT = /\*\*(.+?)\*\*/g
const LINK = /\[(.+?)\]\((.+?)\)/g

/** Converts the bold texts and links within a line. */
const convertInline = (line: string) =>
  line.replace(BOLD_TEXT, '<strong>$1</strong>').replace(LINK, '<a href="$2">$1</a>')
