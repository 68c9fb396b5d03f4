/**
 * Controls the audio player. Pages read its state from `player` in `state.ts`.
 *
 * From a tap to the next item of the list:
 * 1. A page calls `playItem`, and `loadItem` fetches the item from the server.
 * 2. `setItem` puts it into the player.
 * 3. `startSound` gives its recording to the phone. It is skipped if the user has paused meanwhile.
 * 4. The phone sends events about the recording to `handleAudioEvent`. After the last one, `handleEnd` loads the next
 *    item.
 */

import { ITEM_TYPE } from '@/apis/records/player'
import { topPage } from '@/navigation'
import { createAudioPlayer, type AudioEvent, type AudioPlayer } from '@/platform/audio'
import { toast } from '@/platform/feedback'
import { undefinedOnError } from '@/utils/wait'
import { onLoginEnd } from '../session'
import { emitPlayerEvent, type PlayerEvent } from './events'
import { createNeighborRequest, fetchItem, PLAYING_FAILED, type ItemRequest, type NeighborKey } from './fetchItem'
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
   * - `notLoaded`: the phone doesn't have the recording yet, because nobody has started it.
   * - `loaded`: the phone has the recording and sends events about it.
   * - `failed`: the phone can't play it. Addresses of recordings expire, so the next try fetches a new one.
   */
  recording: 'notLoaded' | 'loaded' | 'failed'
  /** The item has begun to play. Until then, events of the phone may still be about the item before. */
  hasStarted: boolean
  /** The item has played since its listening time was last reported. */
  hasUnreportedTime: boolean
  /** The pause came from the phone: the user paused on the lock screen, or the recording is about to end. */
  isPausedByPhone: boolean
}
const createPlayback = (): Playback => ({
  recording: 'notLoaded',
  hasStarted: false,
  hasUnreportedTime: false,
  isPausedByPhone: false,
})
let playback = createPlayback()

/**
 * The latest fetch of an item, or of a new address for its recording. Results of earlier fetches are ignored.
 * `wasPaused`: the user paused while waiting for the result, so it must not start to play.
 */
let latestFetch = { wasPaused: false }

/** Without a `pendingItem`, the pages don't show that an item is being fetched. */
function beginFetch(pendingItem?: ItemRequest) {
  cancelFetch()
  player.pendingItem = pendingItem
  return latestFetch
}
/** From now on, the results of all earlier fetches are ignored. */
function cancelFetch() {
  player.pendingItem = undefined
  latestFetch = { wasPaused: false }
}

let phoneAudio: AudioPlayer | undefined
/** The phone's audio player. It is created when it is first needed. */
function getPhoneAudio(): AudioPlayer {
  phoneAudio ??= createAudioPlayer(handleAudioEvent)
  return phoneAudio
}

// --- Choosing an item ---

/**
 * Plays an item. If it is in the player already, it goes on where it was. With `start: false` it is only put into the
 * player. Resolves to whether the item is in the player now. It isn't if it couldn't be fetched, or if another one was
 * chosen meanwhile.
 */
export function playItem(request: ItemRequest, { start = true } = {}): Promise<boolean> {
  const wasPlayerPageOpen = isPlayerPageOpen()
  return loadItem(request, {
    shouldStart() {
      if (!start) return false
      if (isPlayerPageOpen()) return true
      // The user may have opened another page meanwhile. While that page is loading, its mini player isn't there yet.
      const isNextPageLoading = topPage.value?.view.state === 'loading'
      return wasPlayerPageOpen && isNextPageLoading
    },
  })
}

/** Plays a recording whose address the page knows, without asking the server. */
export function playRecording(recording: Recording) {
  cancelFetch()
  if (isCurrentRecording(recording)) play()
  else setItem(createItem(recording), isPlayerPageOpen())
}

// Unlike `play`, these two start a sound on any page, since the lock screen has such buttons, too.
export const playPrevious = () => playNeighbor('prevId')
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
  /** If the item has no recording, the next one that has a recording is loaded instead. */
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
      startSound()
    }
    return true
  }

  const ownFetch = beginFetch(shouldStart() ? request : undefined)
  const isOutdated = () => ownFetch !== latestFetch
  const item = skipsItemsWithoutRecording ? await fetchItemWithRecording(request, isOutdated) : await fetchItem(request)
  if (isOutdated()) return false
  player.pendingItem = undefined
  if (!item) {
    pause()
    return false
  }
  setItem(item, !ownFetch.wasPaused && shouldStart())
  return true
}

/** The same item has other neighbors in another list, so it has to be fetched again. */
const isFromCurrentList = ({ resourceIdList }: ItemRequest) =>
  resourceIdList === undefined || String(resourceIdList) === String(player.item?.resourceIdList)

/** Limits the requests if a long part of the list has no recordings. */
const MAX_SKIPPED_ITEMS = 20

/** Fetches this item or, if it has only a video, the next one in the list that has a recording. */
async function fetchItemWithRecording(request: ItemRequest, isOutdated: () => boolean): Promise<Item | undefined> {
  let item = await fetchItem(request)
  for (let skipped = 0; skipped < MAX_SKIPPED_ITEMS; skipped++) {
    if (!item || item.src || item.nextId === NO_NEIGHBOR || isOutdated()) break
    item = await fetchItem(createNeighborRequest(item, 'nextId'))
  }
  return item
}

/** Puts an item into the player in place of the one before. */
function setItem(item: Item, shouldStart: boolean) {
  emitStop('itemChanged')
  // If the next recording starts at once, it replaces this one on the phone, which needn't stop first.
  const startsNextRecording = shouldStart && item.src !== ''
  if (playback.recording === 'loaded' && !startsNextRecording) getPhoneAudio().stop()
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
  if (shouldStart) startSound()
}

// --- Playing the item ---

/** Goes on with the item in the player. Does nothing on a page without a mini player. */
export function play() {
  if (isPlayerPageOpen()) startSound()
}

/** Pauses the sound. If an item is still being fetched, it won't start to play. */
export function pause() {
  latestFetch.wasPaused = true
  playback.isPausedByPhone = false
  player.pendingItem = undefined
  player.paused = true
  hideLoading()
  if (playback.recording === 'loaded') getPhoneAudio().pause()
}

export function togglePlay() {
  if (player.paused) play()
  else pause()
}

export function seek(seconds: number) {
  player.position = seconds
  if (playback.recording === 'loaded') getPhoneAudio().seek(seconds)
}

function startSound() {
  const { item } = player
  if (!item) return
  if (!item.src) {
    player.paused = true
    toast('这一节暂时没有音频')
    return
  }
  if (playback.recording === 'failed') {
    void retryWithNewSrc(item)
    return
  }
  if (playback.recording === 'notLoaded') {
    getPhoneAudio().load({
      src: item.src,
      title: item.title,
      artist: item.column,
      cover: item.cover,
      startAt: player.position,
    })
    playback.recording = 'loaded'
    showLoading()
  }
  latestFetch.wasPaused = false // an item that is still being fetched may play as well
  playback.isPausedByPhone = false
  player.paused = false
  player.ended = false
  getPhoneAudio().play()
}

/** The phone couldn't play the recording. Fetches a new address for it, and goes on where the sound stopped. */
async function retryWithNewSrc(item: Item) {
  const ownFetch = beginFetch(item)
  let src: string | undefined
  let isUserInformed = false
  if (item.fetchNewSrc) {
    src = await undefinedOnError(item.fetchNewSrc())
  } else {
    const newItem = await fetchItem(item)
    src = newItem?.src
    isUserInformed = newItem === undefined // `fetchItem` has shown why it failed
  }
  if (ownFetch !== latestFetch) return
  player.pendingItem = undefined
  if (!src) {
    if (!isUserInformed) toast(PLAYING_FAILED)
    return
  }
  item.src = src
  playback.recording = 'notLoaded'
  if (!ownFetch.wasPaused && isPlayerPageOpen()) startSound()
}

const REPEAT_PLAY_AFTER_MS = 2000
let loadingTimer: ReturnType<typeof setTimeout> | undefined

/**
 * Shows that the recording is loading. If that takes long, the buttons work again, and the phone is told to play once
 * more.
 */
function showLoading() {
  player.loading = true
  clearTimeout(loadingTimer)
  loadingTimer = setTimeout(() => {
    player.loading = false
    if (playback.recording === 'loaded' && !player.paused) getPhoneAudio().play()
  }, REPEAT_PLAY_AFTER_MS)
}
function hideLoading() {
  clearTimeout(loadingTimer)
  player.loading = false
}

// --- Closing the player ---

/** For a user who closes the player, and for pages that need silence. */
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
  phoneAudio?.stop()
  clearPlayerState()
}
onLoginEnd(resetPlayer)

// --- Events ---

function emit(type: PlayerEvent['type']) {
  const { item, position, duration, ended } = player
  if (item) emitPlayerEvent({ type, item, position, duration, wasPlayedToEnd: ended })
}

/** These events make the app report the listening time. So they are only emitted if the item has unreported time. */
function emitStop(reason: 'itemChanged' | 'listEnded' | 'playerClosed') {
  if (playback.hasUnreportedTime) emit(reason)
  playback.hasUnreportedTime = false
}

function handleAudioEvent(event: AudioEvent) {
  const { item } = player
  if (!item || playback.recording !== 'loaded') return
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
    case 'next':
      return void playNext()
    case 'previous':
      return void playPrevious()
  }
}

function handlePlay() {
  playback.isPausedByPhone = false
  playback.hasUnreportedTime = true
  player.paused = false
  hideLoading()
  player.ended = false
  const isFirstPlay = !playback.hasStarted
  playback.hasStarted = true
  if (isFirstPlay) emit('started')
  emit('play')
}

/** Also handled before the item has begun to play, since a browser may refuse to start it. */
function handlePause() {
  // Some phones send this event after the end of a recording, when nobody has paused.
  if (player.ended) return
  if (!player.paused) playback.isPausedByPhone = true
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
 * Also handled before the item has begun to play, since its address may have expired by then. The position stays, so
 * that the next try goes on from there.
 */
function handleError() {
  playback.recording = 'failed'
  player.paused = true
  hideLoading()
  toast(PLAYING_FAILED)
}

function handleEnd(item: Item) {
  if (!playback.hasStarted) return
  // Some phones send "pause" just before the end, although the user hasn't paused. The next item still has to play.
  if (playback.isPausedByPhone) player.paused = false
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
  emitStop('itemChanged')
  hideLoading() // stops the timer, which would start the finished recording again
  player.loading = true
  void playNeighbor('nextId', { shouldStart: () => !player.paused, skipsItemsWithoutRecording: true })
}
