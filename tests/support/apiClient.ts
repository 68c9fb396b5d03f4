import { deleteDueAccounts, rejectDuringDeletion } from '../../server/core/accountDeletion'
import { createCall } from '../../server/core/apiCalls'
import { endpointPaths, type EndpointName, type ResponseData } from '../../server/core/appEndpoints'
import { Database } from '../../server/core/database'
import type { Handler } from '../../server/core/endpoints'
import { loadRoutes } from '../../server/core/routes'
import { getSeedUser, type SeedUserKey } from '../../server/core/users'

const findRoute = await loadRoutes()

/**
 * Returns a function that calls endpoints of the mock server without HTTP, as a user of the seed data or as a guest. If
 * the server rejects a request, the promise rejects with an `ApiError`. Each client has a new database, unless one is
 * passed. `platform` is "A" for Android and "I" for iOS.
 *
 *     const callApi = createApiClient('main', db)
 *     const course = await callApi('getCourseDetail', { courseId: 2001 })
 */
export function createApiClient(userKey: SeedUserKey | 'guest', db = new Database(), platform: 'A' | 'I' = 'A') {
  const user = userKey === 'guest' ? undefined : getSeedUser(db, userKey)

  /** Calls an endpoint. `id` replaces `{id}` in its path. */
  return async <N extends EndpointName>(name: N, fields: Record<string, unknown> = {}, id: string | number = '') => {
    const path = endpointPaths.get(name)!.replace('{id}', String(id))
    const route = findRoute(path)
    if (!route) throw new Error(`The mock server has no handler for ${name} (${path}).`)
    if (typeof route.handler !== 'function') throw new Error(`${name} can only be called over HTTP.`)
    deleteDueAccounts(db)
    rejectDuringDeletion(db, user, path)
    // The route table contains the handlers without the types of their results.
    const handler = route.handler as Handler<NonNullable<ResponseData<N>>>
    const call = createCall({
      db,
      user,
      fields: { ...toTextFields(fields), sourceType: platform },
      pathParam: route.pathParam,
      origin: 'http://here',
      log: () => {},
    })
    return handler(call)
  }
}

/** Converts fields as the app does before it sends them: all values are text, and undefined ones are left out. */
function toTextFields(fields: Record<string, unknown>): Record<string, string> {
  const definedFields = Object.entries(fields).filter(([, value]) => value !== undefined)
  return Object.fromEntries(definedFields.map(([name, value]) => [name, String(value)]))
}

/** Loads all pages of a list. The first page that isn't full is the last one. */
export async function loadAllRows<T>(loadPage: (page: number, size: number) => Promise<T[]>): Promise<T[]> {
  const PAGE_SIZE = 50
  const allRows: T[] = []
  for (let page = 1; ; page++) {
    const rows = await loadPage(page, PAGE_SIZE)
    allRows.push(...rows)
    if (rows.length < PAGE_SIZE) return allRows
  }
}
