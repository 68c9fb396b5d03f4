import { computed, ref, watch } from 'vue'
import { required } from '@/apis/http'
import { PARTY, SALE_TYPE, TRAINING_KIND, type TrainingBuyExplain } from '@/apis/records/training'
import { getBuyTicketExplain, getTrainingTicketDetail } from '@/apis/study'
import { useClientFields } from '@/components/form/clientFields/useClientFields'
import { UNKEPT, UNKEPT_WITH_PHOTOS } from '@/components/form/person/unkept'
import { BUYER, COMPANION, usePerson } from '@/components/form/person/usePerson'
import { useLeaving, useRecord } from '@/habits'
import { usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { centsOf } from '@/utils/prices'
import { optionsOf } from '../detail/sale'
import { amountFor, struckPrices, withOption, type Option } from '../prices'
import type { Project } from '../useProject'
import { readWanted } from '../wanted'
import { useExam } from './useExam'
import { useQuote } from './useQuote'

const LARGEST_ID = 2 ** 31 - 1
const LONGEST_PHONE = 15

/** The referrer as the server can take it: anything else counts as none. */
export function recommendIdOf(value: string | undefined): number {
  const id = Number(value)
  return Number.isInteger(id) && id >= 0 && id <= LARGEST_ID ? id : 0
}

/** The sign-up form: who comes, what they are asked, and what it costs. */
export function useSignUp(project: Project) {
  const { query } = usePage()
  const trainingTicketId = project.ticketId
  const recommendId = recommendIdOf(query.promoteId)
  const isAi = project.key === 'ai'
  const wanted = readWanted(query)
  const adding = Boolean(wanted.companion)
  const upgrading = Boolean(wanted.upgrade)
  const paid = centsOf(wanted.upgrade?.paid)

  /** A summit's form lists its options itself; of other tickets only the ticket does. */
  async function chosenOption({ type, examItems = [] }: TrainingBuyExplain): Promise<Option | undefined> {
    if (!wanted.optionId || type === TRAINING_KIND.EXAM) return undefined
    const isWanted = ({ id }: Option) => Number(id) === wanted.optionId
    const listed = examItems.find(isWanted)
    if (listed) return { ...listed, name: listed.itemName }
    return optionsOf(required(await getTrainingTicketDetail({ trainingTicketId, recommendId }))).find(isWanted)
  }

  const record = useRecord(async () => {
    project.needTicketId()
    const found = required(await getBuyTicketExplain({ trainingTicketId, recommendId }))
    project.checkProject(found.type, recommendId)
    const form = { ...found, type: Number(found.type) }
    return withOption(form, await chosenOption(form))
  })
  const form = computed((): ReturnType<typeof withOption> => record.data.value ?? {})
  const isExam = computed(() => form.value.type === TRAINING_KIND.EXAM)
  const isQuoted = computed(() => form.value.type === TRAINING_KIND.AI || Boolean(form.value.individualQuoteRequired))
  const offersCompanion = computed(
    () => Number(form.value.saleType) === SALE_TYPE.WITH_COMPANION && !adding && !upgrading,
  )

  const party = ref<number>(adding ? PARTY.ADDED : PARTY.ALONE)
  const buyer = usePerson(BUYER)
  const companion = usePerson({ ...COMPANION, phone: { ...COMPANION.phone, max: isAi ? LONGEST_PHONE : undefined } })
  const hasCompanion = computed(() => party.value !== PARTY.ALONE)

  const fields = useClientFields(
    () => form.value.clientConfigs,
    () => (adding ? companion : buyer),
  )
  const exam = useExam(() => (isExam.value ? form.value.examItems : undefined), fields)
  const quote = useQuote({
    trainingTicketId,
    recommendId,
    applies: () => isQuoted.value,
    party: () => party.value,
    companionPhone: () => companion.fields.phone.value,
  })
  watch(form, ({ telephone, realName, idCard }) => {
    buyer.know({ phone: telephone, name: realName, identity: idCard })
    if (isQuoted.value) void quote.ask()
  })

  const people = computed(() => (party.value === PARTY.TWO ? 2 : 1))
  /** In cents; none while a quote is missing. */
  const amount = computed(() => (isQuoted.value ? quote.cents.value : amountFor(form.value, people.value, paid)))
  const struck = computed(() => {
    const usual = struckPrices(form.value, exam.chosen.value, paid, people.value)
    // A quote may lie above the usual price, which is then no saving to show.
    return isQuoted.value ? usual.filter((cents) => cents > (amount.value ?? 0)) : usual
  })

  function sameAsBuyer(): string | undefined {
    if (party.value !== PARTY.TWO) return undefined
    const same = (key: 'phone' | 'identity') =>
      buyer.fields[key].value.toUpperCase() === companion.fields[key].value.toUpperCase()
    if (same('phone')) return '同行人手机号不能与购票人一致'
    return same('identity') ? '同行人身份证号不能与购票人一致' : undefined
  }

  /** Says what is wrong, by tips under the fields or by a toast. */
  function check(): boolean {
    const checks = [adding || buyer.check(), !hasCompanion.value || companion.check()]
    if (checks.includes(false)) return false
    const wrong = sameAsBuyer() ?? (isExam.value ? exam.lack() : undefined)
    if (wrong) toast(wrong)
    return !wrong
  }

  const typed = () => buyer.typed() || companion.typed() || exam.typed()
  useLeaving({ loses: () => typed() && (fields.hasPhotos() ? UNKEPT_WITH_PHOTOS : UNKEPT) })

  return {
    record,
    form,
    wanted,
    recommendId,
    isAi,
    adding,
    upgrading,
    isExam,
    isQuoted,
    offersCompanion,
    party,
    buyer,
    companion,
    hasCompanion,
    fields,
    exam,
    quote,
    amount,
    struck,
    check,
  }
}

export type SignUp = ReturnType<typeof useSignUp>
