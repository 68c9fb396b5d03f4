import { watch } from 'vue'
import { memberIndex } from '@/apis/account'
import { selfCheckIntroduce } from '@/apis/growth'
import { keepSteps } from '@/features/selfCheck/fill/steps'
import { useStart } from '@/features/selfCheck/fill/useStart'
import { MAIN_FORM } from '@/features/selfCheck/routes'
import { useBoundRecord } from '@/features/selfCheck/useBoundRecord'
import { useAction, useRecord } from '@/habits'
import { push, setTitle, usePage } from '@/navigation'
import { touristLogin } from '@/services/bindPhone'
import { isLoggedIn } from '@/store/session'

/** A form's introduction, and the ways on from it. */
export function useIntro() {
  const page = usePage()
  const { source, promoteId, from, friend } = page.query
  const id = page.query.id || MAIN_FORM
  const start = useStart()

  // A guest is sent to log in once, by the form's refusal.
  const member = useRecord(() => memberIndex(), { now: isLoggedIn() })
  const form = useBoundRecord(() => selfCheckIntroduce({ id }), {
    askToBind: () => touristLogin({ isAuth: 1 }),
    leavesWhenRefused: true,
  })
  watch(form.data, (loaded = {}) => {
    keepSteps(id, loaded)
    if (loaded.name) setTitle(loaded.name, page)
  })

  const toSelfCheck = useAction(async () => {
    if (id !== MAIN_FORM) return push('pages/profile/physicalCheck/PhysicalCheck', { id })
    const { auth, share } = (member.data.value ?? (await member.reload()))?.userinfo ?? {}
    if (page.view.shown) return push('pages/profile/vlCheck/VlCheck', { auth, share, name: form.data.value?.name })
  })

  const offersFriend = id === MAIN_FORM && !friend && !promoteId && from !== 'mutual'
  return {
    form,
    start,
    offersFriend,
    checkForYou: () => start.checkForYou(form.data.value ?? {}, { id, source, promoteId }),
    checkForFriend: () => start.checkForFriend(form.data.value ?? {}),
    toSelfCheck,
  }
}
