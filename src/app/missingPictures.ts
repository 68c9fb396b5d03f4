import { onForegroundChange } from '@/platform/appState'
import { onConnectionChange } from '@/platform/network'

/**
 * Marks every picture that could not be loaded, also in the server's texts. `style.css` draws a placeholder for them.
 * They are loaded again when the network or the user returns.
 */
export function markMissingPictures() {
  const updateMark = ({ target, type }: Event) => {
    if (target instanceof HTMLImageElement) target.toggleAttribute('data-missing', type === 'error')
  }
  // These events don't bubble, so they have to be caught on their way down.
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
