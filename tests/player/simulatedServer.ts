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
/** The recording of item 1 has the id 901, and so on. */
export const getRecordingId = (itemId: number) => 900 + itemId

type ChangedFields = Partial<Record<keyof PlayerItem['playInfo'] | 'lastOne' | 'nextOne', unknown>>

/** Creates the response to a request for an item. By default, the item has no neighbors. */
export function createItemResponse({ id }: SentFields, changes: ChangedFields = {}) {
  const { lastOne = NO_NEIGHBOR, nextOne = NO_NEIGHBOR, ...playInfo } = changes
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

/** Creates the response for a course of a column that has the courses 1 (the oldest), 2 and 3. */
export function createCourseResponse(fields: SentFields, changes: ChangedFields = {}) {
  const id = Number(fields.id)
  const step = fields.order === 'asc' ? 1 : -1
  const getIdIfExists = (neighborId: number) => (neighborId >= 1 && neighborId <= 3 ? neighborId : NO_NEIGHBOR)
  return createItemResponse(fields, {
    lastOne: getIdIfExists(id - step),
    nextOne: getIdIfExists(id + step),
    ...changes,
  })
}

export const server = {
  /** Returns the response to a request for an item, or a promise of it. Tests may replace this function. */
  getItem: createItemResponse as (fields: SentFields) => unknown,
}
const reports: Report[] = []

/** Returns what the app has reported since the last call. */
export const takeReports = () => reports.splice(0)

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
  const entry = [...endpointPaths].find(([, path]) => url === config.API + path)
  if (!entry) throw new Error(`No endpoint has the URL ${url}`)
  return entry[0]
}

/** Fields that the app adds to every request. */
const COMMON_FIELDS = ['sign', 'postTime', 'token', 'sourceType']

function parseFields(body: string): SentFields {
  const entries = [...new URLSearchParams(body)].filter(([name]) => !COMMON_FIELDS.includes(name))
  return Object.fromEntries(entries.map(([name, text]) => [name, parseField(text)]))
}

const parseField = (text: string) => (text.trim() === '' || Number.isNaN(Number(text)) ? text : Number(text))
