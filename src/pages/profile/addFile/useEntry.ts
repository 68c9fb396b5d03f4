import { ref } from 'vue'
import { archivesAddOrUpdate, fillInArchives } from '@/apis/activity'
import { required, type Fields } from '@/apis/http'
import type { ArchiveAnswer, ArchiveQuestionnaire } from '@/apis/records/archives'
import { usePictures, useVideo, type Media } from '@/components/form/media/useMedia'
import { fieldsOf, isBlank, objectionTo, personOf, sexOf } from '@/features/archives/person'
import { useRecord } from '@/habits'
import { toast } from '@/platform/feedback'
import { isFile, isGiven, restored, withFiles } from './answers'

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

  const questionnaire = useRecord(async () => {
    const found = required(await fillInArchives({ id: userId }))
    const questions = required(found.archivesVOList)
    person.value = consulteeOf(found)
    answers.value = questions.map(restored)
    return { ...found, questions }
  })
  const consulteeId = () => questionnaire.data.value?.consultInfo?.consultId || userId

  function check(): boolean {
    const objection = userId ? undefined : objectionTo(person.value, 'consultee')
    if (objection) {
      toast(objection)
      return false
    }
    const given = withFiles(answers.value, pathsOf(pictures), pathsOf(video))
    const { questions } = questionnaire.data.value!
    missing.value = questions.filter(({ isFillIn }, place) => isFillIn && !isGiven(given[place])).map(({ id }) => id)
    return !missing.value.length
  }

  function save(sent: ArchiveAnswer[], more: Fields) {
    const { archivesId, archivesContentId } = questionnaire.data.value!
    return archivesAddOrUpdate({
      fillInOptionList: JSON.stringify(sent),
      archivesId,
      archivesContentId: archivesContentId || undefined,
      id: consulteeId(),
      ...(userId ? {} : { phone: person.value.phone, ...fieldsOf(person.value) }),
      ...more,
    })
  }

  const written = () => answers.value.filter((answer) => !isFile(answer))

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
    written,
    holdsSomething: () => !isBlank(person.value) || written().some(isGiven),
    /** All answers, once their files have addresses. */
    uploaded: async () => withFiles(answers.value, await pictures.upload(), await video.upload()),
  }
}

export type Entry = ReturnType<typeof useEntry>
