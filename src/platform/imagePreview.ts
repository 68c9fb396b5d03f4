import { showImagePreview } from 'vant'
import 'vant/lib/image-preview/style'
import './browser/mouseAsTouch'
import './imagePreview.css'

/**
 * Shows pictures in full screen: the user swipes between them, zooms with two fingers or a double tap, and closes them
 * with a tap. Returns a function that closes them. Import this file on demand, because it is large.
 */
export function openImagePreview(images: string[], startIndex: number, onClose: () => void): () => void {
  const preview = showImagePreview({
    images,
    startPosition: startIndex,
    onClose,
    loop: false,
    showIndex: images.length > 1,
    teleport: '#app',
    closeOnPopstate: false,
  })
  return () => preview?.close()
}
