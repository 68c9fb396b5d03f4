import { onShow, usePage } from '@/navigation'
import { closePlayer } from '@/store/player'
import { useDarkPage } from './useDarkPage'

/** Prepares a page that plays short videos: it is dark, and the audio player closes, because the videos have sound. */
export function useVideoPage() {
  useDarkPage()
  onShow(closePlayer)
  // Without this, the keyboard would cover the text field for comments.
  usePage().options.shrinksForKeyboard = true
}
