/**
 * Converts a text that the platform's editors have written to HTML. Their notation is similar to Markdown:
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
const HEADING = /^## (.+)$/
const BULLET_ITEM = /^- (.+)$/
const NUMBERED_ITEM = /^\d+\. (.+)$/

function convertLine(line: string, origin: string): { element: string; listTag?: ListTag } {
  const pictureName = PICTURE.exec(line)?.[1]
  if (pictureName) return { element: `<p><img src="${origin}/static/cover/${pictureName}.png" alt=""></p>` }
  const heading = HEADING.exec(line)?.[1]
  if (heading) return { element: `<h3>${convertInline(heading)}</h3>` }
  const bulletItem = BULLET_ITEM.exec(line)?.[1]
  if (bulletItem) return { element: `<li>${convertInline(bulletItem)}</li>`, listTag: 'ul' }
  const numberedItem = NUMBERED_ITEM.exec(line)?.[1]
  if (numberedItem) return { element: `<li>${convertInline(numberedItem)}</li>`, listTag: 'ol' }
  return { element: `<p>${convertInline(line)}</p>` }
}

const BOLD_TEXT = /\*\*(.+?)\*\*/g
const LINK = /\[(.+?)\]\((.+?)\)/g

/** Converts the bold texts and links within a line. */
const convertInline = (line: string) =>
  line.replace(BOLD_TEXT, '<strong>$1</strong>').replace(LINK, '<a href="$2">$1</a>')
