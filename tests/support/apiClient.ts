import { assertAccountIsKept, deleteDueAccounts } from '../../server/core/accountDeletion'
import { endpointPaths, type EndpointName, type ResponseData } from '../../server/core/appEndpoints'
import { Database } from '../../server/core/database'
import { rejectWithCode, RESPONSE_CODE, type Handler } from '../../server/core/endpoints'
import { loadRoutes } from '../../server/core/routes'
import { getSeedUser, type SeedUserKey } from '../../server/core/users'

const findRoute = await loadRoutes()

/** Loads all pages of a list. The first page that isn't full is the last one. */
export async function loadAllRows<T>(loadPage: (page: number, size: number) => Promise<T[]>): Promise<T[]> {
  const size = 50
  const rows: T[] = []
  for (let page = 1; rows.length === (page - 1) * size; page++) rows.push(...(await loadPage(page, size)))
  return rows
}

/**
 * Returns a function that calls endpoints of the mock server without HTTP, as a user of the seed data or as a guest. If the
 * server rejects a call, the promise rejects with an `ApiError`. Each client has a new database, unless one is passed.
 *
 *     const callApi = createApiClient('main', db)
 *     const course = await callApi('getCourseDetail', { courseId: 2001 })
 *
 * `platform` is "A" for Android and "I" for iOS. The third argument of `callApi` replaces `{id}` in the path of an endpoint.
 */
export function createApiClient(userKey: SeedUserKey | 'guest', db = new Database(), platform: 'A' | 'I' = 'A') {
  const user = userKey === 'guest' ? undefined : getSeedUser(db, userKey)
  return async <N extends EndpointName>(name: N, fields: Record<string, unknown> = {}, id?: string | number) => {
    const path = endpointPaths.get(name)!.replace('{id}', String(id))
    const route = findRoute(path)
    if (!route) throw new Error(`The mock server has no handler for ${name}.`)
    // The HTTP layer takes the same two steps before each request.
    deleteDueAccounts(db)
    assertAccountIsKept(db, user, path)
    const sentFields = Object.entries(fields).filter(([, value]) => value !== undefined)
    const response = await (route.handler as Handler)({
      db,
      user,
      platform,
      fields: Object.fromEntries(sentFields.map(([key, value]) => [key, String(value)])),
      requireUser: () => user ?? rejectWithCode(RESPONSE_CODE.LOGIN_REQUIRED, '请先登录'),
      pathParam: route.pathParam,
      origin: 'http://here',
      log: () => {},
    })
    return response as NonNullable<ResponseData<N>>
  }
}
