import { admit } from '../../server/core/admission'
import { endpointPaths, type AnswerOf, type EndpointName } from '../../server/core/catalogue'
import { refuse, type Handler } from '../../server/core/family'
import { seeded, type Seeded } from '../../server/core/members'
import { loadRoutes } from '../../server/core/routes'
import { World } from '../../server/core/world'

const find = await loadRoutes()

/** All rows of a list that comes page by page. */
export async function everyRow<T>(ask: (page: number, size: number) => Promise<T[]>): Promise<T[]> {
  const size = 50
  const rows: T[] = []
  for (let page = 1; rows.length === (page - 1) * size; page++) rows.push(...(await ask(page, size)))
  return rows
}

/**
 * Asks the stand-in without a server, as a seeded member or as a guest; a refusal rejects with `code` and `msg`.
 *
 *     const ask = askAs(0, world)
 *     const course = await ask('getCourseDetail', { courseId: 2001 })
 */
export function askAs(who: Seeded | 'guest', world = new World(), platform: 'A' | 'I' = 'A') {
  const member = who === 'guest' ? undefined : seeded(world, who)
  return async <N extends EndpointName>(name: N, given: Record<string, unknown> = {}, id?: string | number) => {
    const path = endpointPaths.get(name)!.replace('{id}', String(id))
    const found = find(path)
    if (!found) throw new Error(`The stand-in doesn't answer ${name}.`)
    admit(world, member, path)
    const sent = Object.entries(given).filter(([, value]) => value !== undefined)
    const answer = await (found.handler as Handler)({
      world,
      member,
      platform,
      fields: Object.fromEntries(sent.map(([key, value]) => [key, String(value)])),
      me: () => member ?? refuse(403, '请先登录'),
      rest: found.rest,
      origin: 'http://here',
      log: () => {},
    })
    return answer as NonNullable<AnswerOf<N>>
  }
}
