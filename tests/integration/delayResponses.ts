import type { MockServer } from '../../server/core/mockServer.ts'

const ALL_PATHS = ''

/** Delays all responses of the server until the returned function is called. */
export const delayResponses = (server: MockServer, delayMs: number) => server.overrideResponses(ALL_PATHS, { delayMs })
