/**
 * Converts a text by the platform's editors to HTML. Their notation:
 *
 *     ## Heading
 *     - item of a list
 *     1. item of a numbered list
 *     ![sleep-3]
 *     A paragraph with **bold text** and a [link](/pages/index/Index).
 *
 * `![sleep-3]` stands for the picture `/static/cover/sleep-3.png` of the server at `origin`.
 */
export function toHtml(text: string, origin: string): string {
  let html = ''
  let openList: ListTag | undefined
  for (const line of text.trim().split('\n')) {
    const { list, element } = convertLine(line, origin)
    if (list !== openList) {
      if (openList) html += `</${openList}>`
      if (list) html += `<${list}>`
      openList = list
    }
    html += element
  }
  if (openList) html += `</${openList}>`
  return html
}

type ListTag = 'ul' | 'ol'

const PICTURE = /^!\[(.+)\]$/
const NUMBERED_ITEM = /^\d\. /

function convertLine(line: string, origin: string): { element: string; list?: ListTag } {
  const pictureName = PICTURE.exec(line)?.[1]
  if (pictureName) return { element: `<p><img src="${origin}/static/cover/${pictureName}.png" alt=""></p>` }
  if (line.startsWith('## ')) return { element: `<h3>${convertInline(line.slice(3))}</h3>` }
  if (line.startsWith('- ')) return { element: `<li>${convertInline(line.slice(2))}</li>`, list: 'ul' }
  if (NUMBERED_ITEM.test(line)) {
    return { element: `<li>${convertInline(line.replace(NUMBERED_ITEM, ''))}</li>`, list: 'ol' }
  }
  return { element: `<p>${convertInline(line)}</p>` }
}

const BOLD_TEXT = /\*\*(.+?)\*\*/g
const LINK = /\[(.+?)\]\((.+?)\)/g

const convertInline = (line: string) =>
  line.replace(BOLD_TEXT, '<strong>$1</strong>').replace(LINK, '<a href="$2">$1</a>')
