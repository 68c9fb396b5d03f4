let arrived = ''

/** The build hands each component's style in here. What arrives together becomes one sheet, before any of it is drawn. */
export function adoptStyle(css: string) {
  if (!arrived) queueMicrotask(applyStyles)
  arrived += css
}

function applyStyles() {
  if (document.adoptedStyleSheets) {
    const sheet = new CSSStyleSheet()
    sheet.replaceSync(arrived)
    document.adoptedStyleSheets = [...document.adoptedStyleSheets, sheet]
  } else {
    // iOS before 16.4
    document.head.append(Object.assign(document.createElement('style'), { textContent: arrived }))
  }
  arrived = ''
}
