/** The editors' notation: `## ` begins a heading, `- ` and `1. ` a list, `![sleep-3]` is a picture, `**` makes bold, `[words](/pages/…)` links. */
const words = (line: string) =>
  line.replace(/\*\*(.+?)\*\*/g, '<strong>$1</strong>').replace(/\[(.+?)\]\((.+?)\)/g, '<a href="$2">$1</a>')

const lineOf = (line: string, origin: string): [list: '' | 'ul' | 'ol', html: string] => {
  const [, mark, rest] = /^(## |- |\d\. |!)?(.*)$/.exec(line)!
  if (mark === '## ') return ['', `<h3>${words(rest)}</h3>`]
  if (mark === '!') return ['', `<p><img src="${origin}/static/cover/${rest.slice(1, -1)}.png" alt=""></p>`]
  return mark ? [mark === '- ' ? 'ul' : 'ol', `<li>${words(rest)}</li>`] : ['', `<p>${words(rest)}</p>`]
}

/** A text as the app gets it; `origin` is the server's own address, for the pictures. */
export function html(text: string, origin: string): string {
  let open = ''
  let all = ''
  for (const line of text.trim().split('\n')) {
    const [list, piece] = lineOf(line, origin)
    if (list !== open) all += (open && `</${open}>`) + (list && `<${list}>`)
    open = list
    all += piece
  }
  return all + (open && `</${open}>`)
}
