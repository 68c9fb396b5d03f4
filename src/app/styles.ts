/** The styles of components that were just loaded. `applyStyles` adds them to the document. */
let pendingCss = ''

/**
 * Adds the style of a component to the document. The build makes every component call this when its code is loaded.
 * Styles that arrive together become one style sheet, which is in place before any of the components is rendered.
 */
export function adoptStyle(css: string) {
  if (!pendingCss) queueMicrotask(applyStyles)
  pendingCss += css
}

function applyStyles() {
  if (document.adoptedStyleSheets) {
    const sheet = new CSSStyleSheet()
    sheet.replaceSync(pendingCss)
    document.adoptedStyleSheets = [...document.adoptedStyleSheets, sheet]
  } else {
    // iOS before 16.4
    const element = document.createElement('style')
    element.textContent = pendingCss
    document.head.append(element)
  }
  pendingCss = ''
}
