import { randomUUID } from 'node:crypto'
import { refuse, Refusal, type Call, type RawHandler } from '../core/family'
import { memberById, members } from '../core/members'
import { slice, type World } from '../core/world'
import { MINUTE } from '../core/time'

/** The live service stands beside the platform's server: it speaks JSON, and has credentials of its own. */

interface Pass {
  kind: 'entry' | 'viewer' | 'handOff'
  userId: number
  traceId: string
  until: number
}

export const liveService = slice(() => ({
  /** The domain that entries are sent to; without one, the stand-in's own. */
  domain: undefined as string | undefined,
  /** Where the app last reached the service, which need not be where the rooms do. */
  origin: undefined as string | undefined,
  passes: new Map<string, Pass>(),
}))

const MINUTES: Record<Pass['kind'], number> = { entry: 1, viewer: 12 * 60, handOff: 120 }

export function issuePass(world: World, kind: Pass['kind'], userId: number, traceId: string) {
  const code = randomUUID()
  const until = world.now() + MINUTES[kind] * MINUTE
  liveService(world).passes.set(code, { kind, userId, traceId, until })
  return { code, until }
}

/** An entry code is used up by this. */
export function checkPass(world: World, kind: Pass['kind'], code = ''): Pass {
  const { passes } = liveService(world)
  const pass = passes.get(code)
  if (pass?.kind !== kind || pass.until < world.now()) refuse(401, '凭证已失效，请重新进入直播')
  if (kind === 'entry') passes.delete(code)
  return pass
}

export const memberOfLogin = (world: World, token = '') =>
  memberById(world, members(world).tokens.get(token)) ?? refuse(401, '登录已过期，请重新登录')

export interface ServiceCall<Sent> extends Call {
  sent: Partial<Sent>
  bearer?: string
}

/** Answers in an envelope. A refusal whose code is an HTTP status has that status too. */
export const jsonCall = <Sent = Record<string, string>>(answer: (call: ServiceCall<Sent>) => unknown): RawHandler => ({
  async raw(request, call) {
    const sent = (await request.json().catch(() => undefined)) ?? {}
    const bearer = request.headers.get('authorization')?.replace(/^Bearer /, '')
    try {
      const data = answer({ ...call, sent, bearer })
      return data instanceof Response ? data : Response.json({ code: 0, data })
    } catch (error) {
      if (!(error instanceof Refusal)) throw error
      const { code, msg } = error
      return Response.json({ code, msg }, { status: code >= 400 && code < 500 ? code : 200 })
    }
  },
})
