import { isHandledByApp } from '@/apis/http'
import { getStudentMainList, getQuickLinkList } from '@/apis/start'
import { session } from '@/store/session'

/** The parts of the home tab that the app requests before it has drawn anything, with their endpoints. */
const endpoints = { feed: getStudentMainList, menu: getQuickLinkList }
type Part = keyof typeof endpoints

/** Responses that the home tab hasn't taken over yet, with the login for which they were requested. */
const prefetched: Partial<Record<Part, { token: string; response: Promise<unknown> }>> = {}

/** Requests all parts. Resolves as soon as each has been answered or has failed, and never rejects. */
export function prefetchHomeTab(): Promise<unknown> {
  const parts = Object.keys(endpoints) as Part[]
  return Promise.all(parts.map(prefetch))
}

/** Loads a part. The first call takes over the prefetched response, unless the login has changed since. */
export function loadHomeTabPart<P extends Part>(part: P) {
  const prefetchedPart = prefetched[part]
  delete prefetched[part]
  const isForCurrentLogin = prefetchedPart?.token === session.token
  const response = isForCurrentLogin ? prefetchedPart.response : endpoints[part]()
  return response as ReturnType<(typeof endpoints)[P]>
}

function prefetch(part: Part): Promise<unknown> {
  const response = endpoints[part]()
  prefetched[part] = { token: session.token, response }
  return response.catch((error) => {
    // The app has reacted to this error, for example with the login page. Afterwards the home tab has to send a new
    // request instead of taking over the failed one.
    if (isHandledByApp(error)) delete prefetched[part]
  })
}
