import { computed, ref } from 'vue'
import type { TrainingExamItem } from '@/apis/records/training'
import type { ClientFields } from '@/components/form/clientFields/useClientFields'
import { useMailing } from '@/components/form/mailing/useMailing'

function tileOf({ id, itemName: name, isPurchased, surplusCount = 0 }: TrainingExamItem) {
  if (isPurchased) return { id, name, shut: '已购买' }
  return { id, name, shut: surplusCount > 0 ? undefined : '已售罄' }
}

const NO_EXAM = '考试项目不能为空'

/** What an exam ticket asks besides the person: which exams, where the certificate goes, and the photos. */
export function useExam(offered: () => TrainingExamItem[] | undefined, fields: ClientFields) {
  const items = computed(() => offered() ?? [])
  const chosenIds = ref<number[]>([])
  const workUnit = ref('')
  const mailing = useMailing()

  function toggle(id: number) {
    chosenIds.value = chosenIds.value.includes(id)
      ? chosenIds.value.filter((one) => one !== id)
      : [...chosenIds.value, id]
  }

  const checked = ref(false)
  const tip = computed(() => (checked.value && !chosenIds.value.length ? `*${NO_EXAM}` : ''))

  /** The words for the first thing that is missing. */
  function lack(): string | undefined {
    const derived = fields.missingDerived()
    const photo = fields.missingPhoto()
    checked.value = true
    if (!chosenIds.value.length) return NO_EXAM
    if (derived) return `${derived.title}不能为空`
    return mailing.lack() ?? (photo && `${photo.title}不能为空`)
  }

  const send = async (signal: AbortSignal) => ({
    clientConfigs: await fields.send(signal),
    ...mailing.fields(),
    workUnit: workUnit.value,
    ticketItemIds: chosenIds.value.join(','),
  })

  const typed = () => Boolean(workUnit.value) || mailing.typed() || fields.hasPhotos()
  const chosen = computed(() => items.value.filter(({ id }) => chosenIds.value.includes(id)))
  const tiles = computed(() => items.value.map(tileOf))
  return { tiles, chosenIds, chosen, tip, workUnit, mailing, toggle, typed, lack, send }
}

export type Exam = ReturnType<typeof useExam>
