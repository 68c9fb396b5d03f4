/** Marks every picture that didn't come, also one in the server's texts; `style.css` draws a kind place for it. */
export function markMissingPictures() {
  const mark = ({ target, type }: Event) => {
    if (target instanceof HTMLImageElement) target.toggleAttribute('data-missing', type === 'error')
  }
  // A picture's `load` never reaches the window.
  document.addEventListener('error', mark, true)
  document.addEventListener('load', mark, true)
}
