import { onAppState } from '@/platform/appState'
import { onNetwork } from '@/platform/network'

/**
 * Marks every picture that didn't come, also one in the server's texts; `style.css` draws a kind place for it. It is asked
 * for once more when the network is back, or the member.
 */
export function markMissingPictures() {
  const mark = ({ target, type }: Event) => {
    if (target instanceof HTMLImageElement) target.toggleAttribute('data-missing', type === 'error')
  }
  // A picture's `load` never reaches the window.
  document.addEventListener('error', mark, true)
  document.addEventListener('load', mark, true)
  onNetwork((connected) => connected && askAgain())
  onAppState((shown) => shown && askAgain())
}

function askAgain() {
  for (const picture of document.querySelectorAll<HTMLImageElement>('img[data-missing][src]')) {
    const { src } = picture
    picture.removeAttribute('src') // WebKit doesn't ask again for an address that stays
    picture.src = src
  }
}
