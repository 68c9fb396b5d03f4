import { computed, reactive, ref } from 'vue'
import type { ClientConfigField } from '@/apis/records/training'
import type { Sex } from '@/components/form/choices'
import { uploadInOrder, type Picked } from '@/components/form/media/picked'
import type { Person } from '@/components/form/person/usePerson'

const IN_USE = 1
export const ID_CARD = '身份证'
const DERIVED = ['性别', '出生日期']
const USUAL = [...DERIVED, '一寸照片', '两寸照片', ID_CARD]
const SEX_CODES = { 男: 1, 女: 2 }

/** The fields that the organisers have added to a form: what follows from the identity number, and photos. */
export function useClientFields(
  configured: () => ClientConfigField[] | undefined,
  person: () => Pick<Person, 'holder' | 'tellsNothing'>,
) {
  const used = computed(() => (configured() ?? []).filter(({ status }) => status === IN_USE))

  /** By the member, where the identity number tells nothing. */
  const said = reactive<{ sex?: Sex; birthDate: string }>({ birthDate: '' })
  const asks = computed(() => person().tellsNothing())
  const derived = computed(() =>
    used.value
      .filter(({ type, title }) => type !== 'image' && DERIVED.includes(title))
      .map((field) => {
        const { sex, birthDate } = (asks.value ? said : person().holder.value) ?? {}
        if (field.type === 'sex') return { field, text: sex, value: sex && SEX_CODES[sex] }
        return field.type === 'birthday' ? { field, text: birthDate, value: birthDate } : { field }
      }),
  )

  const photos = computed(() => {
    const all = used.value.filter(({ type }) => type === 'image')
    return [...all.filter(({ title }) => USUAL.includes(title)), ...all.filter(({ title }) => !USUAL.includes(title))]
  })
  /** By title, so that they outlast a reload of the form. */
  const picked = reactive(new Map<string, Picked>())
  const slotsOf = ({ title }: ClientConfigField) => (title === ID_CARD ? [`${title}人像面`, `${title}国徽面`] : [title])

  /** Asked for in this order: the usual photos, the identity card, the others. */
  const rank = ({ title }: ClientConfigField) => (title === ID_CARD ? 1 : USUAL.includes(title) ? 0 : 2)
  const isWhole = (field: ClientConfigField) => slotsOf(field).every((slot) => picked.has(slot))
  const checked = ref(false)
  /** In the order in which they stand on the page; from now on their rows say so. */
  function missingPhotos() {
    checked.value = true
    return photos.value.filter((field) => !isWhole(field))
  }

  /** Uploads the photos, and answers all fields with their values as the JSON text that an order takes. */
  async function send(signal?: AbortSignal): Promise<string> {
    const answers = derived.value.map(({ field, value }): ClientConfigField => ({ ...field, value }))
    for (const field of photos.value) {
      const addresses = await uploadInOrder(
        slotsOf(field).map((slot) => picked.get(slot)!),
        signal,
      )
      answers.push({ ...field, value: field.title === ID_CARD ? JSON.stringify(addresses) : addresses[0] })
    }
    return JSON.stringify(answers)
  }

  return {
    derived,
    asks,
    said,
    photos,
    slotsOf,
    hasPhotos: () => picked.size > 0,
    photoIn: (slot: string) => picked.get(slot),
    put: (slot: string, photo: Picked | undefined) => photo && picked.set(slot, photo),
    missingDerived: () => derived.value.find(({ value }) => !value)?.field,
    missingPhotos,
    missingPhoto: () => missingPhotos().sort((a, b) => rank(a) - rank(b))[0] as ClientConfigField | undefined,
    /** Stands under a photo that was found missing, until it is there. */
    tipOf: (field: ClientConfigField) => (checked.value && !isWhole(field) ? `*${field.title}不能为空` : ''),
    send,
  }
}

export type ClientFields = ReturnType<typeof useClientFields>
