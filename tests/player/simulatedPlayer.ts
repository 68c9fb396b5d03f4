import { beforeEach, vi } from 'vitest'
import { ITEM_TYPE, type PlayerItem } from '@/apis/records/player'
import { config } from '@/config'
import { relaunch, topPage } from '@/navigation'
import type { AudioEvent, Track } from '@/platform/audio'
import { startListeningReports } from '@/services/audioReports'
import { registerPlayerPage, resetPlayer, type ItemRequest } from '@/store/player'
import { endpointPaths } from '../../server/core/appEndpoints'

/**
 * The phone that plays the recordings, and the server from which the player gets its items. Import this file before anything is
 * played, and call `openPlayerPageBeforeEach` once per file.
 */

export const phone = {
  /** The recording that the phone has loaded. */
  track: undefined as Track | undefined,
  isPlaying: false,
  /** Sends an event about the recording to the app. */
  send: (_event: AudioEvent) => {},
}
/** The phone has played the recording up to this second. */
export const playUntil = (position: number, duration = 300) => phone.send({ type: 'time', position, duration })

const audioCalls: Record<string, (track?: Track) => void> = {
  audioLoad(track) {
    phone.track = track
    phone.isPlaying = false
  },
  audioPlay() {
    phone.isPlaying = true
    phone.send({ type: 'play' })
  },
  audioPause() {
    phone.isPlaying = false
    phone.send({ type: 'pause' })
  },
  audioStop() {
    phone.isPlaying = false
    phone.track = undefined
  },
}
window.velmoraBridge = {
  os: 'android',
  on(event: string, listener: typeof phone.send) {
    if (event === 'audio') phone.send = listener
    return () => {}
  },
  async call(name: string, argument: unknown) {
    audioCalls[name]?.(argument as Track)
  },
} as never

/** Fields of a request. Those that contain a number are converted to one. */
type SentFields = Record<string, string | number>
export type Report = SentFields & { endpoint: string }

export const server = {
  /** Returns or loads the response to a request for an item. */
  getItem: createItemResponse as (fields: SentFields) => unknown,
}
let reports: Report[] = []

/** Fields that the app adds to every request. */
const COMMON_FIELDS = ['sign', 'postTime', 'token', 'sourceType']

/** Returns what the app has reported since the last call. */
export const takeReports = () => reports.splice(0)

async function respond(url: string, { body }: { body: string }): Promise<Response> {
  const [endpoint] = [...endpointPaths].find(([, path]) => url === config.API + path)!
  const sentFields = [...new URLSearchParams(body)].filter(([name]) => !COMMON_FIELDS.includes(name))
  const fields = Object.fromEntries(sentFields.map(([name, text]) => [name, parseNumber(text)]))
  const isItemRequest = endpoint === 'audioPlayNext'
  if (!isItemRequest) reports.push({ endpoint, ...fields })
  const data = isItemRequest ? await server.getItem(fields) : null
  return new Response(JSON.stringify({ code: 0, msg: '', data }))
}

const parseNumber = (text: string) => (text.trim() === '' || Number.isNaN(Number(text)) ? text : Number(text))

const NO_NEIGHBOR = -1
/** The recording of item 1 has the id 901, and so on. */
export const getRecordingId = (itemId: number) => 900 + itemId

/** The server's response to a request for an item. By default, the item has no neighbors. */
export function createItemResponse(
  { id }: SentFields,
  playInfo: Partial<Record<keyof PlayerItem['playInfo'], unknown>> = {},
  neighbors: { lastOne?: unknown; nextOne?: unknown } = {},
) {
  return {
    playInfo: {
      id: Number(id),
      audioId: getRecordingId(Number(id)),
      audioAddress: `/media/${id}`,
      title: `第${id}课`,
      columnId: 5,
      columnName: '睡眠',
      duration: 300,
      ...playInfo,
    },
    lastOne: NO_NEIGHBOR,
    nextOne: NO_NEIGHBOR,
    ...neighbors,
  }
}

/** A column whose courses have the ids 1, 2 and 3. */
export function createCourseResponse(fields: SentFields, playInfo = {}) {
  const id = Number(fields.id)
  const step = fields.order === 'asc' ? 1 : -1
  const getNeighbor = (neighborId: number) => (neighborId >= 1 && neighborId <= 3 ? neighborId : NO_NEIGHBOR)
  return createItemResponse(fields, playInfo, { lastOne: getNeighbor(id - step), nextOne: getNeighbor(id + step) })
}

/** A course that the user may study as a whole. */
export const createCourseRequest = (id: number, order?: 'asc' | 'desc'): ItemRequest => ({
  type: ITEM_TYPE.COURSE,
  id,
  order,
  courseBeFree: true,
})

export const PAGE_WITHOUT_PLAYER = 'pages/home/dayClassList/dayClassList'

/** Each test starts on a page with a mini player, which is still empty. */
export function openPlayerPageBeforeEach() {
  let leavePage = () => {}
  beforeEach(async () => {
    vi.stubGlobal('fetch', respond)
    resetPlayer()
    localStorage.clear()
    server.getItem = createItemResponse
    leavePage()
    await relaunch('pages/home/curriculum/Curriculum')
    leavePage = registerPlayerPage(topPage.value!)
    startListeningReports()
    reports = []
  })
}
