import { computed, ref } from 'vue'
import { archivesAddOrUpdate, fillInArchives } from '@/apis/activity'
import { required, type Fields } from '@/apis/http'
import { CONSULTEE_EXISTS, ENTRY_STATE, type ArchiveAnswer, type ArchiveQuestionnaire } from '@/apis/records/archives'
import { usePictures, useVideo, type Media } from '@/components/form/media/useMedia'
import { fieldsOf, filledIn, isUnnamed, objectionTo, personOf, sexOf } from '@/features/archives/person'
import { useRecord } from '@/habits'
import { toast } from '@/platform/feedback'
import { answerOf, isFile, isGiven, withFiles } from './answers'

const albumNotice = '用于上传、保存图片或视频'
const pathsOf = ({ files }: Media) => files.value.map(({ path }) => path)

const consulteeOf = ({ consultInfo: info = {} }: ArchiveQuestionnaire) =>
  personOf({ ...info, name: info.consultName }, info.consultPhone, info.sex ? sexOf(info.sex) : undefined)

/** One archive entry while it is filled in: for the consultee of `userId`, or for a new one. */
export function useEntry(userId?: string) {
  const person = ref(personOf({}))
  const answers = ref<ArchiveAnswer[]>([])
  /** The ids of the questions that the last attempt found unanswered. */
  const missing = ref<number[]>([])
  const pictures = usePictures({ albumNotice })
  const video = useVideo({ albumNotice })

  const held = computed(() => JSON.stringify([person.value, answers.value]))
  /** What the server has of it; until that is here, nothing is written either. */
  const known = ref(held.value)
  /** A draft that was saved before stands in the form. */
  const restored = ref(false)

  const questionnaire = useRecord(async () => {
    const found = required(await fillInArchives({ id: userId }))
    const questions = required(found.archivesVOList)
    person.value = consulteeOf(found)
    answers.value = questions.map(answerOf)
    known.value = held.value
    restored.value = written().some(isGiven) || (!userId && !isUnnamed(person.value))
    return { ...found, questions }
  })
  const paths = () => [...pathsOf(pictures), ...pathsOf(video)]
  const consulteeId = () => questionnaire.data.value?.consultInfo?.consultId || userId

  function check(): boolean {
    const filesToCome = pictures.hindrance.value ?? video.hindrance.value
    const objection = (userId ? undefined : objectionTo(person.value, 'consultee')) ?? filesToCome
    if (objection) {
      toast(objection)
      return false
    }
    const given = withFiles(answers.value, pathsOf(pictures), pathsOf(video))
    const { questions } = questionnaire.data.value!
    missing.value = questions.filter(({ isFillIn }, place) => isFillIn && !isGiven(given[place])).map(({ id }) => id)
    return !missing.value.length
  }

  function save(sent: ArchiveAnswer[], more: Fields, signal?: AbortSignal) {
    const { archivesId, archivesContentId } = questionnaire.data.value!
    const id = more.id ?? consulteeId()
    const consultee = { phone: person.value.phone, ...fieldsOf(person.value) }
    const fields = {
      fillInOptionList: JSON.stringify(sent),
      archivesId,
      archivesContentId: archivesContentId || undefined,
      ...(!userId && (id ? filledIn(consultee) : consultee)),
      ...more,
      id,
    }
    return archivesAddOrUpdate(fields, { signal })
  }

  const written = () => answers.value.filter((answer) => !isFile(answer))

  /** The server keeps the draft, without pictures and film. */
  async function saveDraft() {
    const sent = held.value
    const draft = written()
    const answer = await save(draft, { enable: ENTRY_STATE.DRAFT })
    // The number is on record already, and the server keeps the draft only with that person's id.
    if (answer?.state === CONSULTEE_EXISTS) await save(draft, { enable: ENTRY_STATE.DRAFT, id: answer.id })
    known.value = sent
  }
  async function dropDraft() {
    const before = [person.value, answers.value, questionnaire.data.value] as const
    if (!userId) {
      person.value = personOf({})
      questionnaire.data.value = { ...questionnaire.data.value!, consultInfo: undefined } // whoever comes next has another id
    }
    answers.value = answers.value.map((answer) => (isFile(answer) ? answer : { ...answer, content: '' }))
    try {
      await saveDraft()
      restored.value = false
    } catch (error) {
      ;[person.value, answers.value, questionnaire.data.value] = before
      throw error
    }
  }

  return {
    questionnaire,
    person,
    answers,
    missing,
    pictures,
    video,
    consulteeId,
    check,
    save,
    saveDraft,
    dropDraft,
    restored,
    /** All that is written. */
    held,
    /** Something is written that the server doesn't have. */
    changed: () => held.value !== known.value,
    paths,
    hasFiles: () => pictures.places.value.length + video.places.value.length > 0,
    /** All answers, once their files have addresses. */
    uploaded: async (signal: AbortSignal) =>
      withFiles(answers.value, await pictures.upload(signal), await video.upload(signal)),
  }
}

export type Entry = ReturnType<typeof useEntry>
