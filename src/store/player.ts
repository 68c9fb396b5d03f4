/** The audio player of the app. There is only one, and it goes on playing while the user moves between pages. */
export type { ItemRequest } from './player/fetchItem'
export { getTypeSettings } from './player/itemTypes'
export { getLastStudiedLesson, getSavedPosition, saveLastStudiedLesson } from './player/savedProgress'
export { onPlayerEvent, type PlayerEvent } from './player/events'
export { setOrder, updateNeighbors } from './player/listOrder'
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
  togglePlay,
} from './player/playback'
export {
  isCurrentItem,
  isCurrentRecording,
  isItemLoading,
  isItemPlaying,
  onPlayerStart,
  player,
  progress,
  type Item,
  type Recording,
} from './player/state'
export type { ItemId } from '@/apis/records/common'
