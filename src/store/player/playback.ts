/**
 * Controls the audio player. Pages read its state from `player` in `state.ts`.
 *
 * From a tap to the next item of the list:
 * 1. A page calls `playItem`, and `loadItem` fetches the item from the server.
 * 2. `setItem` puts it into the player.
 * 3. `startPlayback` gives its recording to the device, which is a phone or a browser. This step is skipped if the user
 *    has paused meanwhile.
 * 4. The device sends events about the recording to `handleAudioEvent`. After the last one, `handleEnd` loads the next
 *    item.
 */

import { ITEM_TYPE } from '@/apis/records/player'
import { topPage } from '@/navigation'
import { createAudioPlayer, type AudioEvent, type AudioPlayer } from '@/platform/audio'
import { toast } from '@/platform/feedback'
import { undefinedOnError } from '@/utils/wait'
import { onSessionEnd } from '../session'
import { beginFetch, cancelFetch, isFetchPaused, setFetchPaused } from './currentFetch'
import { emitPlayerEvent, type PlayerEvent } from './events'
import {
  createNeighborRequest,
  fetchItem,
  fetchItemWithRecording,
  PLAYBACK_FAILED_MESSAGE,
  type ItemRequest,
  type NeighborKey,
} from './fetchItem'
import { isPlayerPageOpen } from './playerPages'
import { deleteSavedPosition, getSavedPosition, saveLastStudiedLesson, savePosition } from './savedProgress'
import {
  clearPlayerState,
  isCurrentItem,
  isCurrentRecording,
  createItem,
  NO_NEIGHBOR,
  player,
  type Item,
  type Recording,
} from './state'

/** What only this file needs to know about the item in the player. */
interface Playback {
  /**
   * - `notLoaded`: the device doesn't have the recording yet, because nobody has started it.
   * - `loaded`: the device has the recording and sends events about it.
   * - `failed`: the device can't play it. Addresses of recordings expire, so the next try fetches a new one.
   */
  recordingStatus: 'notLoaded' | 'loaded' | 'failed'
  /** Whether the item has begun to play. Until then, events of the device may still belong to the previous item. */
  hasStarted: boolean
  /** Whether the item has played since its listening time was last reported. */
  hasUnreportedTime: boolean
  /** Whether the pause came from the device: the user paused on the lock screen, or the recording is about to end. */
  isPausedByDevice: boolean
}
const createPlayback = (): Playback => ({
  recordingStatus: 'notLoaded',
  hasStarted: false,
  hasUnreportedTime: false,
  isPausedByDevice: false,
})
let playback = createPlayback()

let audioPlayer: AudioPlayer | undefined

/** The audio player of the device. It is created when it is first needed. */
function getAudioPlayer(): AudioPlayer {
  audioPlayer ??= createAudioPlayer(handleAudioEvent)
  return audioPlayer
}

// --- Choosing an item ---

/**
 * Plays an item. If it is in the player already, it resumes where it stopped. With `start: false` it is only put into
 * the player. Resolves to whether the item is in the player now. It isn't if it couldn't be fetched, or if another one
 * was chosen meanwhile.
 */
export function playItem(request: ItemRequest, { start = true } = {}): Promise<boolean> {
  const wasPlayerPageOpen = isPlayerPageOpen()
  // The user may open another page while the item is loading. Until that page has loaded, its mini player isn't there.
  const isNextPageLoading = () => wasPlayerPageOpen && topPage.value?.view.state === 'loading'
  return loadItem(request, { shouldStart: () => start && (isPlayerPageOpen() || isNextPageLoading()) })
}

/** Plays a recording whose address the page knows, without asking the server. */
export function playRecording(recording: Recording) {
  cancelFetch()
  if (isCurrentRecording(recording)) play()
  else setItem(createItem(recording), isPlayerPageOpen())
}

/** Plays the previous item. Unlike `play`, this works on any page, since the lock screen has a button for it. */
export const playPrevious = () => playNeighbor('prevId')

/** Plays the next item, also on any page. */
export const playNext = () => playNeighbor('nextId')

const NO_NEIGHBOR_MESSAGES = { prevId: '已经是第一篇了', nextId: '已经是最后一篇了' }

async function playNeighbor(
  neighborKey: NeighborKey,
  options: LoadOptions = { shouldStart: () => true },
): Promise<boolean> {
  const { item } = player
  if (!item) return false
  if (item[neighborKey] === NO_NEIGHBOR) {
    toast(NO_NEIGHBOR_MESSAGES[neighborKey])
    return false
  }
  return loadItem(createNeighborRequest(item, neighborKey), options)
}

interface LoadOptions {
  /** Whether to start the sound. Called before the item is fetched and again afterwards, as the answer may change. */
  shouldStart(): boolean
  /** If true, items without a recording are skipped, and the next one with a recording is loaded. */
  skipsItemsWithoutRecording?: boolean
}

/** Resolves to whether the item is in the player now. */
async function loadItem(
  request: ItemRequest,
  { shouldStart, skipsItemsWithoutRecording }: LoadOptions,
): Promise<boolean> {
  if (isCurrentItem(request) && isFromCurrentList(request)) {
    // If the item isn't to start, another one that is still being fetched may replace it.
    if (shouldStart()) {
      cancelFetch()
      startPlayback()
    }
    return true
  }

  const signal = beginFetch(shouldStart() ? request : undefined)
  const item = skipsItemsWithoutRecording
    ? await fetchItemWithRecording(request, signal)
    : await fetchItem(request, signal)
  if (signal.aborted) return false
  player.pendingItem = undefined
  if (!item) {
    pause()
    return false
  }
  setItem(item, !isFetchPaused() && shouldStart())
  return true
}

/**
 * Whether the item in the player was chosen from the list of this request. In another list the same item has other
 * neighbors, so it has to be fetched again.
 */
const isFromCurrentList = ({ resourceIdList }: ItemRequest) =>
  resourceIdList === undefined || String(resourceIdList) === String(player.item?.resourceIdList)

/** Replaces the item in the player. */
function setItem(item: Item, shouldStart: boolean) {
  emitStop('itemChanged')
  // If the next recording starts immediately, it replaces this one on the device, which needn't stop first.
  const startsNextRecording = shouldStart && item.src !== ''
  if (playback.recordingStatus === 'loaded' && !startsNextRecording) getAudioPlayer().stop()
  playback = createPlayback()
  hideLoading()
  Object.assign(player, {
    item,
    position: getSavedPosition(item),
    duration: item.duration,
    ended: false,
    paused: true,
  })
  if (item.type === ITEM_TYPE.COURSE) saveLastStudiedLesson(item.columnId, item.id)
  if (shouldStart) startPlayback()
}

// --- Playing the item ---

/** Starts or resumes the current item. Does nothing on a page without a mini player. */
export function play() {
  if (isPlayerPageOpen()) startPlayback()
}

/** Pauses the current item. If another one is still being fetched, it won't start to play. */
export function pause() {
  setFetchPaused(true)
  playback.isPausedByDevice = false
  player.pendingItem = undefined
  player.paused = true
  hideLoading()
  if (playback.recordingStatus === 'loaded') getAudioPlayer().pause()
}

export function togglePlay() {
  if (player.paused) play()
  else pause()
}

export function seek(seconds: number) {
  player.position = seconds
  if (playback.recordingStatus === 'loaded') getAudioPlayer().seek(seconds)
}

function startPlayback() {
  const { item } = player
  if (!item) return
  if (!item.src) {
    player.paused = true
    toast('这一节暂时没有音频')
    return
  }
  if (playback.recordingStatus === 'failed') {
    void retryWithNewSrc(item)
    return
  }
  // The device plays a finished recording from the beginning, unless the user has moved the slider back.
  if (player.ended && player.position === player.duration) player.position = 0
  if (playback.recordingStatus === 'notLoaded') loadRecording(item)
  setFetchPaused(false) // an item that is still being fetched may play as well
  playback.isPausedByDevice = false
  player.paused = false
  player.ended = false
  getAudioPlayer().play()
}

function loadRecording({ src, title, column, cover }: Item) {
  getAudioPlayer().load({ src, title, artist: column, cover, startAt: player.position })
  playback.recordingStatus = 'loaded'
  showLoading()
}

/** Fetches a new address for a recording that the device couldn't play, and resumes where the sound stopped. */
async function retryWithNewSrc(item: Item) {
  const signal = beginFetch(item)
  let src: string | undefined
  if (item.fetchNewSrc) {
    src = await undefinedOnError(item.fetchNewSrc())
  } else {
    const newItem = await fetchItem(item, signal)
    if (!newItem) {
      // `fetchItem` has already told the user why.
      if (!signal.aborted) player.pendingItem = undefined
      return
    }
    src = newItem.src
  }
  if (signal.aborted) return
  player.pendingItem = undefined
  if (!src) {
    toast(PLAYBACK_FAILED_MESSAGE)
    return
  }
  item.src = src
  playback.recordingStatus = 'notLoaded'
  if (!isFetchPaused() && isPlayerPageOpen()) startPlayback()
}

const REPEAT_PLAY_AFTER_MS = 2000
let loadingTimer: ReturnType<typeof setTimeout> | undefined

/**
 * Shows that the recording is loading. If that takes long, the buttons work again, and the device is told to play once
 * more.
 */
function showLoading() {
  player.loading = true
  clearTimeout(loadingTimer)
  loadingTimer = setTimeout(() => {
    player.loading = false
    if (playback.recordingStatus === 'loaded' && !player.paused) getAudioPlayer().play()
  }, REPEAT_PLAY_AFTER_MS)
}
function hideLoading() {
  clearTimeout(loadingTimer)
  player.loading = false
}

// --- Closing the player ---

/** Stops and empties the player, when the user closes it or a page needs silence. */
export function closePlayer() {
  emitStop('playerClosed')
  resetPlayer()
}

/**
 * Stops and empties the player without reporting the listening time. Used when a login begins or ends: a report would
 * count for the wrong user.
 */
export function resetPlayer() {
  cancelFetch()
  hideLoading()
  playback = createPlayback()
  audioPlayer?.stop()
  clearPlayerState()
}
onSessionEnd(resetPlayer)

// --- Events ---

function emit(type: PlayerEvent['type']) {
  const { item, position, duration, ended } = player
  if (item) emitPlayerEvent({ type, item, position, duration, wasPlayedToEnd: ended })
}

/** Emits that the item has stopped, if it has unreported listening time. These events make the app report that time. */
function emitStop(reason: 'itemChanged' | 'listEnded' | 'playerClosed') {
  if (playback.hasUnreportedTime) emit(reason)
  playback.hasUnreportedTime = false
}

function handleAudioEvent(event: AudioEvent) {
  // These buttons of the lock screen also work if the recording has failed.
  if (event.type === 'next') return void playNext()
  if (event.type === 'previous') return void playPrevious()

  const { item } = player
  if (!item || playback.recordingStatus !== 'loaded') return
  switch (event.type) {
    case 'play':
      return handlePlay()
    case 'pause':
      return handlePause()
    case 'time':
      return handleTime(item, event)
    case 'waiting':
      return showLoading()
    case 'ready':
      return hideLoading()
    case 'error':
      return handleError()
    case 'ended':
      return handleEnd(item)
  }
}

function handlePlay() {
  playback.isPausedByDevice = false
  playback.hasUnreportedTime = true
  player.paused = false
  hideLoading()
  player.ended = false
  const isFirstPlay = !playback.hasStarted
  playback.hasStarted = true
  if (isFirstPlay) emit('started')
  emit('play')
}

/**
 * Shows that the player is paused. This may happen before the item has begun to play, since a browser may refuse to
 * start it.
 */
function handlePause() {
  // Some phones send this event after the end of a recording, when nobody has paused.
  if (player.ended) return
  if (!player.paused) playback.isPausedByDevice = true
  player.paused = true
  hideLoading()
  emit('pause')
}

function handleTime(item: Item, { position, duration }: { position: number; duration: number }) {
  if (!playback.hasStarted) return
  const hasSecondPassed = Math.floor(position) !== Math.floor(player.position)
  player.position = position
  if (duration) player.duration = duration
  if (player.paused) return
  if (hasSecondPassed) savePosition(item, position)
  emit('time')
}

/**
 * Tells the user that the recording can't be played. This may happen before the item has begun to play, since its
 * address may have expired by then. The position stays, so that the next try resumes there.
 */
function handleError() {
  playback.recordingStatus = 'failed'
  player.paused = true
  hideLoading()
  toast(PLAYBACK_FAILED_MESSAGE)
}

function handleEnd(item: Item) {
  if (!playback.hasStarted) return
  // Some phones send "pause" just before the end, although the user hasn't paused. The next item still has to play.
  if (playback.isPausedByDevice) player.paused = false
  deleteSavedPosition(item)
  player.ended = true
  player.position = player.duration
  emit('ended')
  if (item.nextId === NO_NEIGHBOR) {
    emitStop('listEnded')
    player.position = 0 // only now, because the event contains the position
    player.paused = true
    return
  }
  emitStop('itemChanged') // already now, because fetching the next item may take long or fail
  hideLoading() // stops the timer, which would start the finished recording again
  player.loading = true
  void playNeighbor('nextId', { shouldStart: () => !player.paused, skipsItemsWithoutRecording: true })
}
