import { watch } from 'vue'
import { pages, type Page } from '@/navigation'
import { session } from './session'

/**
 * A family shares a phone. What was open when a login ended is its member's, and what came later belongs to whoever
 * logs in next. The app may hear of that end only from the page of a friend's link: then it came before the link.
 */
interface Moment {
  pages: readonly Page[]
  time: number
}
const now = (): Moment => ({ pages: [...pages()], time: Date.now() })

/** The start of the app, or a link from outside, until the server has shown that it still knows the login. */
let doubtful: Moment | undefined = now()
export const noteLink = () => {
  doubtful ??= now()
}
export const trustLogin = () => {
  doubtful = undefined
}

/** The account that the present member had until they went on with another of theirs: what they began there is still theirs. */
export let formerAccount: number | undefined
export const noteFormerAccount = (id?: number) => {
  formerAccount = id
}

/** When the last login ended. */
export let loginEnd = now()
watch(
  () => session.token,
  (_, before) => {
    if (before) loginEnd = doubtful ?? now()
  },
  { flush: 'sync' },
)
