import { ITEM_TYPE } from '@/apis/records/player'
import { topPage } from '@/navigation'
import { createAudioPlayer, type AudioEvent, type AudioPlayer } from '@/platform/audio'
import { toast } from '@/platform/feedback'
import { onLoginEnd } from '../session'
import { emitPlayerEvent, type PlayerEvent } from './events'
import { fetchItem, fetchNeighbors, createNeighborRequest, type ItemRequest } from './fetchItem'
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

/**
 * Controls the audio player. Pages read its state from `player` in `state.ts`.
 *
 * From a tap to the next item of the list:
 * 1. A page calls `playItem`, and `loadItem` fetches the item from the server.
 * 2. `setItem` puts it into the player.
 * 3. `startSound` gives its recording to the phone. It is skipped if the user has paused meanwhile.
 * 4. The phone sends events about the recording to `handleAudioEvent`. After the last
 *    one, `handleEnd` loads the next item.
 */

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

function beginFetch(pendingItem?: ItemRequest) {
  player.pendingItem = pendingItem
  latestFetch = { wasPaused: false }
  return latestFetch
}
function ignorePendingFetch() {
  beginFetch()
}

let phoneAudio: AudioPlayer | undefined
/** The phone's audio player. It is created when it is first needed. */
function getPhoneAudio(): AudioPlayer {
  phoneAudio ??= createAudioPlayer(handleAudioEvent)
  return phoneAudio
}

const PLAYING_FAILED = '播放失败，请刷新重试'

// --- Choosing an item ---

/**
 * Plays an item. If it is in the player already, it goes on where it was. With `start: false` it is only put
 * into the player. Resolves to whether the item is in the player now. It isn't if it couldn't be fetched, or
 * if another one was chosen meanwhile.
 */
export function playItem(request: ItemRequest, { start = true } = {}): Promise<boolean> {
  const couldStart = isPlayerPageOpen()
  return loadItem(request, {
    shouldStart() {
      if (!start) return false
      // By now the user may have opened another page. While that page is loading, its mini player isn't there yet.
      return isPlayerPageOpen() || (couldStart && topPage.value?.view.state === 'loading')
    },
  })
}

/** Plays a recording whose address the page knows, without asking the server. */
export function playRecording(fields: Recording) {
  ignorePendingFetch()
  if (isCurrentRecording(fields)) play()
  else setItem(createItem(fields), isPlayerPageOpen())
}

/** Unlike `play`, these two start a sound on any page, since the lock screen has such buttons, too. */
export const playPrevious = () => playNeighbor('prevId')
export const playNext = () => playNeighbor('nextId')

const NO_NEIGHBOR_MESSAGES = { prevId: '已经是第一篇了', nextId: '已经是最后一篇了' }

async function playNeighbor(
  side: 'prevId' | 'nextId',
  options: LoadOptions = { shouldStart: () => true },
): Promise<boolean> {
  const { item } = player
  if (!item) return false
  if (item[side] === NO_NEIGHBOR) {
    toast(NO_NEIGHBOR_MESSAGES[side])
    return false
  }
  return loadItem(createNeighborRequest(item, side), options)
}

interface LoadOptions {
  /**
   * Whether to start the sound. Asked before the item is fetched and again afterwards,
   * as the answer may change meanwhile.
   */
  shouldStart(): boolean
  /** Goes on to the next item that has a recording. */
  skipsSilentItems?: boolean
}

/** Resolves to whether the item is in the player now. */
async function loadItem(request: ItemRequest, { shouldStart, skipsSilentItems }: LoadOptions): Promise<boolean> {
  if (isCurrentItem(request) && isFromCurrentList(request)) {
    ignorePendingFetch()
    if (shouldStart()) startSound()
    return true
  }

  const ownFetch = beginFetch(shouldStart() ? request : undefined)
  const isOutdated = () => ownFetch !== latestFetch
  const item = skipsSilentItems ? await fetchItemWithSound(request, isOutdated) : await fetchItem(request)
  if (isOutdated()) return false
  player.pendingItem = undefined
  if (!item) {
    pause()
    return false
  }
  setItem(item, !ownFetch.wasPaused && shouldStart())
  return true
}

const isFromCurrentList = ({ resourceIdList }: ItemRequest) =>
  resourceIdList === undefined || String(resourceIdList) === String(player.item?.resourceIdList)

const MAX_SKIPPED_ITEMS = 20

/** Fetches this item or, if it has only a video, the next one in the list that has a recording. */
async function fetchItemWithSound(request: ItemRequest, isOutdated: () => boolean): Promise<Item | undefined> {
  let item = await fetchItem(request)
  for (let skipped = 0; skipped < MAX_SKIPPED_ITEMS; skipped++) {
    if (!item || item.src || item.nextId === NO_NEIGHBOR || isOutdated()) break
    item = await fetchItem(createNeighborRequest(item, 'nextId'))
  }
  return item
}

/** Puts an item into the player in place of the one before. */
function setItem(item: Item, shouldStart: boolean) {
  reportStop('itemChanged')
  const isReplacedAtOnce = shouldStart && item.src !== ''
  if (playback.recording === 'loaded' && !isReplacedAtOnce) getPhoneAudio().stop()
  playback = createPlayback()
  Object.assign(player, {
    item,
    position: getSavedPosition(item),
    duration: item.duration,
    ended: false,
    paused: true,
    loading: false,
  })
  if (item.type === ITEM_TYPE.COURSE) saveLastStudiedLesson(item.columnId, item.id)
  if (shouldStart) startSound()
}

/**
 * A list has changed its order. If the item in the player is of the list's type, its neighbors follow the new order.
 */
export async function updateNeighbors(type: number, order: Item['order']) {
  const { item } = player
  if (item?.type !== type || item.order === order) return
  const neighbors = await fetchNeighbors(item, order)
  if (neighbors && player.item === item) Object.assign(item, neighbors, { order })
}

/**
 * Like `updateNeighbors`, but without a request: the neighbors stay, and the new order counts from the next item on.
 */
export function setOrder(order: Item['order']) {
  if (player.item) player.item.order = order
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
  player.loading = false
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
  latestFetch.wasPaused = false
  playback.isPausedByPhone = false
  player.paused = false
  player.ended = false
  getPhoneAudio().play()
}

/** Fetches a new address for the recording, and goes on where the sound stopped. */
async function retryWithNewSrc(item: Item) {
  const ownFetch = beginFetch(item)
  const src = await fetchNewSrc(item)
  if (ownFetch !== latestFetch) return
  player.pendingItem = undefined
  if (!src) {
    // Without `fetchNewSrc`, `fetchItem` was called, which has told the user what went wrong.
    if (item.fetchNewSrc) toast(PLAYING_FAILED)
    return
  }
  item.src = src
  playback.recording = 'notLoaded'
  if (!ownFetch.wasPaused && isPlayerPageOpen()) startSound()
}

async function fetchNewSrc(item: Item): Promise<string | undefined> {
  try {
    if (item.fetchNewSrc) return await item.fetchNewSrc()
    const found = await fetchItem(item)
    return found?.src
  } catch {
    return undefined
  }
}

const REPEAT_PLAY_AFTER_MS = 2000
let loadingTimer: ReturnType<typeof setTimeout> | undefined

/**
 * Shows that the sound is loading. If that takes long, the buttons work again, and the phone is told to play once more.
 */
function showLoading() {
  player.loading = true
  clearTimeout(loadingTimer)
  loadingTimer = setTimeout(() => {
    if (!player.loading) return
    player.loading = false
    if (playback.recording === 'loaded' && !player.paused) getPhoneAudio().play()
  }, REPEAT_PLAY_AFTER_MS)
}

// --- Closing the player ---

/** For a user who closes the player, and for pages that need silence. */
export function closePlayer() {
  reportStop('playerClosed')
  resetPlayer()
}

/** Stops and empties the player without reporting the listening time, since the login has begun or ended. */
export function resetPlayer() {
  ignorePendingFetch()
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

/**
 * These events make the app report the listening time. So they are emitted only if
 * there is some that wasn't reported yet.
 */
function reportStop(reason: 'itemChanged' | 'listEnded' | 'playerClosed') {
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
      player.loading = false
      return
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
  player.loading = false
  player.ended = false
  const isFirstPlay = !playback.hasStarted
  playback.hasStarted = true
  if (isFirstPlay) emit('started')
  emit('play')
}

function handlePause() {
  // Some phones send this event after the end of a recording, when nobody has paused.
  if (player.ended) return
  if (!player.paused) playback.isPausedByPhone = true
  player.paused = true
  player.loading = false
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

/** The position stays, so that the next try goes on from there. */
function handleError() {
  playback.recording = 'failed'
  player.paused = true
  player.loading = false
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
    reportStop('listEnded')
    player.position = 0
    player.paused = true
    return
  }
  reportStop('itemChanged')
  player.loading = true
  void playNeighbor('nextId', { shouldStart: () => !player.paused, skipsSilentItems: true })
}
