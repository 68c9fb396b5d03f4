import { RequestError } from '@/apis/http'
import { getStudentMainList, getQuickLinkList } from '@/apis/start'
import { session } from '@/store/session'

const asks = { feed: getStudentMainList, menu: getQuickLinkList }
type What = keyof typeof asks
const ahead: Partial<Record<What, { token: string; answer: Promise<unknown> }>> = {}

/** The start-up asks for what the home tab shows before anything is drawn. Settles with the last answer. */
export function askHomeAhead(): Promise<unknown> {
  const answers = (Object.keys(asks) as What[]).map((what) => {
    const answer = asks[what]()
    ahead[what] = { token: session.token, answer }
    return answer.catch((error) => {
      // It has led to another page. By the time the tab opens, that matter is settled.
      if (error instanceof RequestError && error.handled) delete ahead[what]
    })
  })
  return Promise.all(answers)
}

/** The tab's first load takes over what was asked ahead, if that was for the same login. */
export function askHome<W extends What>(what: W) {
  const early = ahead[what]
  delete ahead[what]
  return (early?.token === session.token ? early.answer : asks[what]()) as ReturnType<(typeof asks)[W]>
}
