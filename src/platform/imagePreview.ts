import { showImagePreview } from 'vant'
import 'vant/lib/image-preview/style'
import './imagePreview.css'
import './mouseAsFinger'

/**
 * Pictures in full screen: swipe to the next one, zoom with two fingers or a double tap, close with a tap.
 * Heavy, so import it on demand. Answers how to close it.
 */
export function openImagePreview(images: string[], index: number, closed: () => void): () => void {
  const preview = showImagePreview({
    images,
    startPosition: index,
    onClose: closed,
    loop: false,
    showIndex: images.length > 1,
    teleport: '#app',
    closeOnPopstate: false,
  })
  return () => preview?.close()
}
