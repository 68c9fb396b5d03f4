/** Simulates the server, which sends items to the player and receives reports about them. */

import type { PlayerItem } from '@/apis/records/player'
import { config } from '@/config'
import { endpointPaths } from '../../server/core/appEndpoints'
import { RECORDING_SECONDS } from './simulatedPhone'

/** The fields of a request. Numbers are sent as text, and converted back here. */
type SentFields = Record<string, string | number>
export type Report = SentFields & { endpoint: string }

/** The column to which all items belong. */
export const COLUMN_ID = 5

/** What the server sends if an item has no neighbor. */
const NO_NEIGHBOR = -1

/** Returns the id of an item's recording. It is 901 for item 1, and so on. */
export const getRecordingId = (itemId: number) => 900 + itemId

/** `lastOne` and `nextOne` are the server's names for the ids of the previous and the next item. */
type ItemOverrides = Partial<Record<keyof PlayerItem['playInfo'] | 'lastOne' | 'nextOne', unknown>>

/** Creates what the server returns for a request. By default, the item has no neighbors. */
export function createItemData({ id }: SentFields, overrides: ItemOverrides = {}) {
  const { lastOne = NO_NEIGHBOR, nextOne = NO_NEIGHBOR, ...playInfo } = overrides
  return {
    playInfo: {
      id: Number(id),
      audioId: getRecordingId(Number(id)),
      audioAddress: `/media/${id}`,
      title: `第${id}课`,
      columnId: COLUMN_ID,
      columnName: '睡眠',
      duration: RECORDING_SECONDS,
      ...playInfo,
    },
    lastOne,
    nextOne,
  }
}

/** Creates the same data for a course of a column that has the courses 1 (the oldest), 2 and 3. */
export function createColumnCourseData(fields: SentFields, overrides: ItemOverrides = {}) {
  const ids = fields.order === 'asc' ? [1, 2, 3] : [3, 2, 1]
  const index = ids.indexOf(Number(fields.id))
  return createItemData(fields, { lastOne: ids[index - 1], nextOne: ids[index + 1], ...overrides })
}

export const server = {
  /** Returns the data for a request for an item, or a promise of it. Tests may replace this function. */
  getItem: createItemData as (fields: SentFields) => unknown,
}

/**
 * Holds back the items. The server then responds to a request for an item only when the test calls `respond` with its
 * id.
 */
export function holdItems(createData = createItemData) {
  const heldRequests = new Map<number, { fields: SentFields; resolve(data: unknown): void }>()
  server.getItem = (fields) =>
    new Promise((resolve) => {
      heldRequests.set(Number(fields.id), { fields, resolve })
    })
  function respond(itemId: number, overrides?: ItemOverrides) {
    const request = heldRequests.get(itemId)
    if (!request) throw new Error(`The player hasn't requested the item ${itemId}`)
    request.resolve(createData(request.fields, overrides))
  }
  return { respond }
}

const reports: Report[] = []

/** Returns what the app has reported since the last call. */
export const takeReports = () => reports.splice(0)

export function clearReports() {
  reports.length = 0
}

/** Undoes what the previous test has changed. */
export function resetServer() {
  server.getItem = createItemData
  clearReports()
}

/** Replaces `fetch`. Every request that isn't for an item counts as a report. */
export async function simulatedFetch(url: string, { body }: { body: string }): Promise<Response> {
  const endpoint = getEndpoint(url)
  const fields = parseFields(body)
  if (endpoint === 'audioPlayNext') return createResponse(await server.getItem(fields))
  reports.push({ endpoint, ...fields })
  return createResponse(null)
}

const createResponse = (data: unknown) => new Response(JSON.stringify({ code: 0, msg: '', data }))

function getEndpoint(url: string): string {
  for (const [endpoint, path] of endpointPaths) {
    if (url === config.API + path) return endpoint
  }
  throw new Error(`No endpoint has the URL ${url}`)
}

/** Fields that the app adds to every request. */
const COMMON_FIELDS = ['sign', 'postTime', 'token', 'sourceType']

function parseFields(body: string): SentFields {
  const entries = [...new URLSearchParams(body)].filter(([name]) => !COMMON_FIELDS.includes(name))
  return Object.fromEntries(entries.map(([name, text]) => [name, parseField(text)]))
}

function parseField(text: string): string | number {
  const isNumber = text.trim() !== '' && !Number.isNaN(Number(text)) // `Number('')` is 0
  return isNumber ? Number(text) : text
}
