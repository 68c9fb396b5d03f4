/** The audio player of the app. There is only one, and it goes on playing while the user moves between pages. */
export type { ItemRequest } from './player/fetchItem'
export { getKind } from './player/kinds'
export { getLastStudiedLesson, getSavedPosition, saveLastStudiedLesson } from './player/savedProgress'
export { onPlayerEvent, type PlayerEvent } from './player/events'
export { registerPlayerPage } from './player/playerPages'
export {
  closePlayer,
  pause,
  play,
  playItem,
  playNext,
  playPrevious,
  playRecording,
  resetPlayer,
  seek,
  setOrder,
  togglePlay,
  updateNeighbors,
} from './player/playback'
export {
  isCurrentItem,
  isCurrentRecording,
  isItemLoading,
  isPlaying,
  onPlayerStart,
  player,
  progress,
  type Item,
  type Recording,
} from './player/state'
export type { ItemId } from '@/apis/records/common'
