import { computed, shallowRef, watch } from 'vue'
import { required } from '@/apis/http'
import { actualCombatClassActivityWriteData, actualCombatClassPresellWriteData } from '@/apis/practice'
import { INTRO_STATUS, TICKET_CODE } from '@/apis/records/tickets'
import { UNKEPT } from '@/components/form/person/unkept'
import { usePerson } from '@/components/form/person/usePerson'
import { hasFault, isFilledIn, LEGAL_PERSON } from '@/features/tickets/identity'
import { isSignedUp, useOwnPlace } from '@/features/tickets/signedUp'
import { NO_CHILD, useChild } from '@/features/tickets/useChild'
import { useLater, useLeaving, useRecord } from '@/habits'
import { switchTab, usePage } from '@/navigation'
import { wishOf } from './payTypes'

/** What the server asks for a sign-up, and what the member has filled in. */
export function useSignUpForm() {
  const wish = wishOf(usePage().query)
  const { isPresale, strategyId, presellType, activityId, runKind, payType } = wish
  const later = useLater()
  const showPlace = useOwnPlace(wish)

  const record = useRecord(async () => {
    const found = required(
      await (isPresale
        ? actualCombatClassPresellWriteData({ strategyId, presellType })
        : actualCombatClassActivityWriteData({ strategyId, activityId, activityType: runKind, payType })),
    )
    const free = payType === INTRO_STATUS.EXCHANGE || found.payType === INTRO_STATUS.EXCHANGE
    const title = isPresale ? found.presellTitle : found.activityTitle
    return { ...found, free, title, price: free ? 0 : required(found.price) }
  })
  watch(record.failure, async (failure) => {
    if (failure?.code !== TICKET_CODE.SIGN_UP_CLOSED) return
    // The answer to an exchange may have been lost: for a member with a place the class isn't closed.
    const booked = !isPresale && (await isSignedUp(wish).catch(() => false))
    if (booked) void showPlace()
    else later(1500, () => switchTab('pages/index/Index'))
  })

  const member = usePerson(LEGAL_PERSON)
  watch(record.data, (found) => member.know({ name: found?.name, identity: found?.idNumber }))

  const child = useChild(() => record.data.value)
  const withChild = shallowRef(false)

  useLeaving({ loses: () => (member.typed() || child.person.typed()) && UNKEPT })

  /** The general advice makes room for a complaint about a number, until the next input. */
  const advising = shallowRef(true)
  watch([() => member.fields.identity.tip, () => child.person.fields.identity.tip], (tips, before) => {
    if (tips.some((tip, place) => tip && tip !== before[place])) advising.value = false
  })

  return {
    wish,
    record,
    member,
    child,
    withChild,
    advising,
    complete: computed(() => isFilledIn(member) && (!withChild.value || child.complete.value)),
    /** A complaint stands under one of those who come. */
    objected: () => [member, ...(withChild.value ? [child.person] : [])].map(hasFault).includes(true),
    people: () => ({
      name: member.fields.name.value,
      idNumber: member.fields.identity.value,
      companionType: withChild.value ? 1 : '',
      ...(withChild.value ? child.fields() : NO_CHILD),
    }),
  }
}

export type SignUpForm = ReturnType<typeof useSignUpForm>
