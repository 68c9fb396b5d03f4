import { onForegroundChange } from '@/platform/appState'
import { onConnectionChange } from '@/platform/network'

/**
 * Marks every picture that could not be loaded, also in texts from the server. `style.css` draws a placeholder for
 * marked pictures. They are loaded again when the phone is back online, and when the user returns to the app.
 */
export function markMissingPictures() {
  const updateMark = ({ target, type }: Event) => {
    if (target instanceof HTMLImageElement) target.toggleAttribute('data-missing', type === 'error')
  }
  // These events don't bubble, so the listeners run in the capture phase (`true`).
  document.addEventListener('error', updateMark, true)
  document.addEventListener('load', updateMark, true)
  onConnectionChange((isConnected) => {
    if (isConnected) reloadMissingPictures()
  })
  onForegroundChange((isInForeground) => {
    if (isInForeground) reloadMissingPictures()
  })
}

function reloadMissingPictures() {
  for (const picture of document.querySelectorAll<HTMLImageElement>('img[data-missing][src]')) {
    const { src } = picture
    picture.removeAttribute('src') // WebKit doesn't load an address again that hasn't changed
    picture.src = src
  }
}
