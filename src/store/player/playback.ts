import { topPage, type Page } from '@/navigation'
import { openAudio, type AudioNews, type AudioPlayer } from '@/platform/audio'
import { toast } from '@/platform/feedback'
import { onLoginEnd } from '../session'
import { fetchItem, fetchNeighbours, type Wanted } from './fetchItem'
import { NEWS } from './kinds'
import { forgetPosition, rememberedPosition, rememberLesson, rememberPosition } from './memory'
import { tellMoment, type Moment } from './moments'
import { emptyPlayer, isCurrent, isCurrentRecording, newItem, player, type Item, type Recording } from './state'

let sound: AudioPlayer | undefined
const audio = () => (sound ??= openAudio(hear))

/** What the phone's player holds is the item; a lesson that was only laid ready isn't loaded yet. */
let loaded = false
/** Its address has failed. Servers sign them for a while only, so the next try asks for another one. */
let spent = false
/** Heard since it was chosen, and heard since its time was last reported. */
let begun = false
let unreported = false
/** Counts the wishes: an answer to an earlier one comes too late. */
let wish = 0
/** Paused while an item was on its way: it comes without a sound. */
let held = false
/** The phone itself has paused: somebody wished it outside the app, or the recording is about to end. */
let halted = false
function wishFor(wanted?: Wanted): number {
  held = false
  player.wanted = wanted
  return ++wish
}

const hosts = new Set<Page>()
/** Pages with a mini player may start a sound; on all others it can only go on or stop. */
export function hostPlayer(page: Page): () => void {
  hosts.add(page)
  return () => hosts.delete(page)
}
const mayStart = () => topPage.value !== undefined && hosts.has(topPage.value)

function tell(what: Moment['what']) {
  const { item, position, duration, ended } = player
  if (item) tellMoment({ what, item, position, duration, whole: ended })
}
function report(stop: 'left' | 'over' | 'closed') {
  if (unreported) tell(stop)
  unreported = false
}

function take(item: Item, start: boolean) {
  report('left')
  if (loaded && !(start && item.src)) audio().stop()
  loaded = begun = spent = false
  Object.assign(player, {
    item,
    position: rememberedPosition(item),
    duration: item.duration,
    ended: false,
    paused: true,
    loading: false,
  })
  if (item.type === 1) rememberLesson(item.columnId, item.id)
  if (start) run()
}

function run() {
  const { item } = player
  if (!item) return
  if (!item.src) {
    player.paused = true
    return toast('这一节暂时没有音频')
  }
  if (spent) return void renew(item)
  if (!loaded) {
    audio().load({ src: item.src, title: item.title, artist: item.column, cover: item.cover, from: player.position })
    loaded = true
    wait()
  }
  held = halted = player.paused = player.ended = false
  audio().play()
}

const FAILED = '播放失败，请刷新重试'

/** Asks for the item's address anew, and goes on where it was. */
async function renew(item: Item) {
  const mine = wishFor(item)
  const src = await (item.renew ? item.renew() : fetchItem(item).then((found) => found?.src)).catch(() => undefined)
  if (mine !== wish) return
  player.wanted = undefined
  if (!src) {
    if (item.renew) toast(FAILED) // what the player's own list refuses is told already
    return
  }
  item.src = src
  spent = false
  if (!held && mayStart()) run()
}

export function play() {
  if (mayStart()) run()
}

/** Also holds back what was asked for and hasn't come yet. */
export function pause() {
  held = true
  halted = false
  player.wanted = undefined
  player.paused = true
  player.loading = false
  if (loaded) audio().pause()
}

export const toggle = () => (player.paused ? play() : pause())

/**
 * Plays an item; one that is in the player already just goes on. `start: false` lays it ready without a sound.
 * Answers whether it is in the player now: not when it can't be had, or when something else was chosen meanwhile.
 */
export function playItem(wanted: Wanted, { start = true } = {}): Promise<boolean> {
  const asked = mayStart()
  // The member may go on before the answer comes. A page that is still loading hasn't shown its player yet.
  return choose(wanted, () => start && (mayStart() || (asked && topPage.value?.view.state === 'loading')))
}

const sameList = ({ resourceIdList }: Wanted) =>
  resourceIdList === undefined || String(resourceIdList) === String(player.item?.resourceIdList)

/** So many lessons without a sound are passed over in one go. */
const MOST_SILENT = 20

/** A list that goes on by itself (`onward`) isn't held up by what has only a film. */
async function choose(wanted: Wanted, starts: () => boolean, onward = false): Promise<boolean> {
  if (isCurrent(wanted) && sameList(wanted)) {
    wishFor()
    if (starts()) run()
    return true
  }
  const mine = wishFor(starts() ? wanted : undefined)
  let item = await fetchItem(wanted)
  for (let left = onward ? MOST_SILENT : 0; left && mine === wish && isSilent(item); left--)
    item = await fetchItem(beside(item, 'nextId'))
  if (mine !== wish) return false
  player.wanted = undefined
  if (item) take(item, !held && starts())
  else pause()
  return item !== undefined
}

/** The same for a recording that the page knows itself: no list, no request. */
export function playRecording(fields: Recording) {
  wishFor()
  if (isCurrentRecording(fields)) play()
  else take(newItem(fields), mayStart())
}

const isSilent = (item?: Item): item is Item => item !== undefined && !item.src && item.nextId !== -1

type Side = 'prevId' | 'nextId'
function beside(item: Item, side: Side): Wanted {
  const { type, order, resourceIdList, scheduleId, trainingId, courseBeFree } = item
  const [id, resourceType] = type === NEWS ? String(item[side]).split('_') : [item[side]]
  return {
    type,
    id,
    order,
    resourceType,
    resourceIdList: resourceIdList.length ? resourceIdList : undefined,
    scheduleId,
    trainingId,
    courseBeFree,
  }
}

const ends = { prevId: '已经是第一篇了', nextId: '已经是最后一篇了' }
/** To a neighbour in the list, whatever page the member is on. */
async function step(side: Side, starts = () => true, onward = false): Promise<boolean> {
  const { item } = player
  if (!item) return false
  if (item[side] === -1) {
    toast(ends[side])
    return false
  }
  return choose(beside(item, side), starts, onward)
}
export const previous = () => step('prevId')
export const next = () => step('nextId')

/** A list of this kind has turned its order: what comes next follows it. */
export async function reorder(type: number, order: Item['order']) {
  const { item } = player
  if (item?.type !== type || item.order === order) return
  const found = await fetchNeighbours(item, order)
  if (found && player.item === item) Object.assign(item, found)
}

/** The same without asking the server: whatever is in the player goes on in this order after its next step. */
export function setOrder(order: Item['order']) {
  if (player.item) player.item.order = order
}

export function seek(seconds: number) {
  player.position = seconds
  if (loaded) audio().seek(seconds)
}

/** The member closes the player, or a page needs silence. */
export function closePlayer() {
  report('closed')
  resetPlayer()
}

/** Stops what is playing and forgets it, for a login that begins or ends: nothing is reported. */
export function resetPlayer() {
  wishFor()
  loaded = begun = spent = unreported = false
  sound?.stop()
  emptyPlayer()
}
onLoginEnd(resetPlayer)

async function finish(item: Item) {
  forgetPosition(item)
  player.ended = true
  player.position = player.duration
  tell('ended')
  if (item.nextId !== -1) {
    report('left')
    player.loading = true
    await step('nextId', () => !player.paused, true)
    return
  }
  report('over')
  player.position = 0
  player.paused = true
}

const NUDGE_MS = 2000
let nudge: ReturnType<typeof setTimeout> | undefined
/** A connection that hangs is asked once more; the buttons work again meanwhile. */
function wait() {
  player.loading = true
  clearTimeout(nudge)
  nudge = setTimeout(() => {
    if (!player.loading) return
    player.loading = false
    if (loaded && !player.paused) audio().play()
  }, NUDGE_MS)
}

function hear(news: AudioNews) {
  const { item } = player
  if (!item || !loaded) return
  switch (news.what) {
    case 'play':
      halted = player.paused = player.loading = player.ended = false
      unreported = true
      if (!begun) tell('started')
      begun = true
      return tell('play')
    case 'pause':
      if (player.ended) return // told late: nobody has paused what is over
      halted ||= !player.paused
      player.paused = true
      player.loading = false
      return tell('pause')
    case 'time': {
      if (!begun) return // still about the item before
      const second = Math.floor(player.position)
      player.position = news.position
      if (news.duration) player.duration = news.duration
      if (player.paused) return
      if (Math.floor(news.position) !== second) rememberPosition(item, news.position)
      return tell('time')
    }
    case 'ready':
      player.loading = false
      return
    case 'waiting':
      return wait()
    case 'error':
      loaded = false
      spent = true
      player.paused = true // and the place stays, for another try
      player.loading = false
      return toast(FAILED)
    case 'ended':
      if (!begun) return
      if (halted) player.paused = false
      return void finish(item)
    case 'next':
      return void next()
    case 'previous':
      return void previous()
  }
}
