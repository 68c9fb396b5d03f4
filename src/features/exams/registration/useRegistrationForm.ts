import { computed, ref, watch } from 'vue'
import { examRegistrationPreCheck } from '@/apis/certificate'
import { useClientFields } from '@/components/form/clientFields/useClientFields'
import { useMailing } from '@/components/form/mailing/useMailing'
import { UNKEPT, UNKEPT_WITH_PHOTOS } from '@/components/form/person/unkept'
import { BUYER, usePerson } from '@/components/form/person/usePerson'
import { useLeaving, useRecord } from '@/habits'
import { toast } from '@/platform/feedback'
import { tidyCents } from '@/utils/prices'
import { ALL_EXTRAS, extendFieldList, firstChoice, isOpen, totalsOf, WORK_UNIT, type ExtraField } from './form'
import { isOnline } from './standing'
import { useExtras } from './useExtras'

/** What a member fills in to register for an exam. */
export function useRegistrationForm(certExamId: string) {
  const record = useRecord(() => examRegistrationPreCheck({ certExamId }))
  const online = computed(() => isOnline(record.data.value ?? {}))
  const person = usePerson(BUYER)
  const fields = useClientFields(
    () => record.data.value?.clientConfigVoList,
    () => person,
  )
  const { value: extras } = useExtras(certExamId)
  const mailing = useMailing()

  const items = computed(() => record.data.value?.itemPriceList ?? [])
  const chosenIds = ref<number[]>([])
  const chosen = computed(() => items.value.filter(({ itemId }) => chosenIds.value.includes(itemId)))
  const tiles = computed(() =>
    items.value.map((item) => ({ id: item.itemId, name: item.itemName, shut: isOpen(item) ? undefined : '已购买' })),
  )
  const total = computed(() => tidyCents(totalsOf(chosen.value).total))
  const struck = computed(() => tidyCents(totalsOf(chosen.value).struck))

  watch(record.data, (known = {}) => {
    person.know({ phone: known.phoneNumber, name: known.realName, identity: known.idNumber })
    chosenIds.value = firstChoice(known)
  })

  function toggle(id: number) {
    const others = chosenIds.value.filter((one) => one !== id)
    chosenIds.value = chosenIds.value.includes(id) ? others : [...others, id]
  }

  const checked = ref(false)
  /** Stands under a row that was found empty, until it is filled in. */
  const tipOf = ({ field, label }: ExtraField) => (checked.value && !extras.value[field] ? `*${label}不能为空` : '')

  /** The words for the first thing that is missing below the person's rows. */
  function lack(): string | undefined {
    checked.value = true
    const derived = fields.missingDerived()
    const extra = online.value && ALL_EXTRAS.find(({ field }) => !extras.value[field])
    const [photo] = fields.missingPhotos()
    if (derived) return `${derived.title}不能为空`
    if (extra) return `${extra.label}不能为空`
    return mailing.lack() ?? (photo && `${photo.title}不能为空`)
  }

  /** Tells what is wrong, and answers whether all is well. */
  function check(): boolean {
    if (chosen.value.length && !person.check()) return false
    const words = chosen.value.length ? lack() : '请选择考试项目'
    if (words) toast(words)
    return !words
  }

  /** Uploads the photos, and answers the form as an order takes it. */
  const send = async (signal: AbortSignal) => ({
    name: person.fields.name.value,
    idNumber: person.fields.identity.value,
    ...mailing.fields(),
    workUnit: extras.value[WORK_UNIT.field],
    extendFieldList: online.value ? extendFieldList(extras.value) : undefined,
    clientSetting: await fields.send(signal),
    payPrice: Number(total.value),
    certExamId,
    itemIds: chosen.value.map(({ itemId }) => itemId).join(','),
  })

  const typed = () => person.typed() || mailing.typed()
  useLeaving({ loses: () => (fields.hasPhotos() ? UNKEPT_WITH_PHOTOS : typed() && UNKEPT) })

  return {
    record,
    online,
    person,
    fields,
    extras,
    tipOf,
    mailing,
    tiles,
    chosenIds,
    total,
    struck,
    toggle,
    check,
    send,
  }
}

export type RegistrationForm = ReturnType<typeof useRegistrationForm>
