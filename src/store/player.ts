/** The one player of the app: lessons go on while the member moves about. */
export type { Wanted } from './player/fetchItem'
export { kindOf } from './player/kinds'
export { lastLesson, rememberedPosition, rememberLesson } from './player/memory'
export { onMoment, type Moment } from './player/moments'
export {
  closePlayer,
  hostPlayer,
  next,
  pause,
  play,
  playItem,
  playRecording,
  previous,
  reorder,
  resetPlayer,
  seek,
  setOrder,
  toggle,
} from './player/playback'
export {
  isComing,
  isCurrent,
  isCurrentRecording,
  isPlaying,
  onSound,
  player,
  progress,
  type Item,
  type Recording,
} from './player/state'
export type { ItemId } from '@/apis/records/player'
