import { computed, shallowRef, watch } from 'vue'
import { introduce } from '@/apis/account'
import { isRefusal, required } from '@/apis/http'
import type { ClassIntro } from '@/apis/records/tickets'
import { useAction, useLater, useRecord } from '@/habits'
import { onReturn, push, setTitle, switchTab, usePage, type Params } from '@/navigation'
import { toast } from '@/platform/feedback'
import { awaited, onPaid } from '@/services/purchase'
import { goHome } from '@/services/wayOut'
import { passGate } from '@/store/gate'
import type { Steps } from './introStatus'
import { notice } from './notice'

interface IntroOptions {
  load(): Promise<ClassIntro | null>
  steps: Steps
  /** The sign-up's query, besides its `payType`. */
  signUp: Params
}

/** The landing page of a presale or a run, and what its one button leads to. */
export function useIntro({ load, steps, signUp }: IntroOptions) {
  const page = usePage()
  const later = useLater()
  const record = useRecord(load)
  onReturn(record.reload)
  onPaid(record.reload)
  const sold = `${signUp.strategyId}-${signUp.activityId ?? 0}-`
  watch(record.data, (intro) => intro?.activityTitle && setTitle(intro.activityTitle, page))
  watch(record.failure, (failure) => isRefusal(failure) && later(1500, goHome))

  /** While it holds a number, the offer to call it is open. */
  const servicePhone = shallowRef<string>()
  const askingForAssistant = shallowRef(false)
  const openSignUp = () =>
    push('pages/profile/offlineSignUp/OfflineSignUp', { payType: record.data.value?.type, ...signUp })

  const act = useAction(async () => {
    // After a return the status on screen may be the one from before the sign-up.
    const intro = record.busy.value ? await record.reload() : record.data.value
    if (!intro && record.failure.value) throw record.failure.value
    const step = steps[Number(intro?.type)]
    if (!passGate() || !step) return
    if (step.does === 'offerPhone') servicePhone.value = required(await introduce()).telephone ?? ''
    else if (step.does === 'tell') {
      await notice(step.words)
      void (step.closed ? goHome() : record.reload())
    } else if (step.askForAssistant) askingForAssistant.value = true
    else await openSignUp()
  })

  return {
    record,
    act,
    /** A place was paid for, and the server doesn't know yet. */
    confirming: computed(() =>
      Boolean(awaited(({ product }) => product.kind === 'practicalClass' && String(product.id).startsWith(sold))),
    ),
    servicePhone,
    askingForAssistant,
    closePhone() {
      servicePhone.value = undefined
      void record.reload()
    },
    answerForAssistant(willing: boolean) {
      askingForAssistant.value = false
      if (willing) return void openSignUp()
      toast('请联系服务您的助教进行报名')
      later(1500, () => switchTab('pages/index/Index'))
    },
  }
}

export type Intro = ReturnType<typeof useIntro>
