import { getStudentMainList, getQuickLinkList } from '@/apis/start'

const asks = { feed: getStudentMainList, menu: getQuickLinkList }
type What = keyof typeof asks
const ahead: Partial<Record<What, Promise<unknown>>> = {}

/** The start-up asks for what the home tab shows while the tab's own code is still on its way. */
export function askHomeAhead() {
  for (const what of Object.keys(asks) as What[]) {
    const answer = asks[what]()
    answer.catch(() => undefined)
    ahead[what] = answer
  }
}

/** The tab's first load takes over what was asked ahead. */
export function askHome<W extends What>(what: W) {
  const early = ahead[what]
  delete ahead[what]
  return (early ?? asks[what]()) as ReturnType<(typeof asks)[W]>
}
