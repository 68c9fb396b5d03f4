import { computed, ref } from 'vue'
import { RequestError } from '@/apis/http'
import { getTeamHomeworkFunction, saveOrUpdateHomeworkStaging, selectHomeworkStaging, submitLesson } from '@/apis/study'
import { useAction, useLater, useRecord } from '@/habits'
import type { Query } from '@/navigation'
import { toast } from '@/platform/feedback'
import { reportTask } from '@/services/campaign'
import { goOn } from '@/services/wayOut'
import { useDraft } from './useDraft'

const REFUSED_WORDS = 370042
const COMMENT = 1
const TEAMS = ['team', 'teamVideo']

/** A member's message about a lesson, or a teacher's comment on one. */
export function useMessage({ id, type = '', types, teacher, homeworkId, zarvic }: Query) {
  const later = useLater()
  const kind = types ? 'zarvic' : type
  const { text, unkept, done } = useDraft(homeworkId ? `comment:${homeworkId}` : `${kind}:${id}`)
  const least = teacher && Number(teacher) !== 1 ? 15 : 100
  const message = () => text.value.trim()
  const sent = ref(false)

  /** The draft that the server keeps. It never takes the place of what stands in the box. */
  const staged = useRecord(
    async () => {
      const { homeworkContent = '', sensitiveWord } = (await selectHomeworkStaging({ pkId: id, type: kind })) ?? {}
      if (!message() && homeworkContent) text.value = homeworkContent
      return { text: homeworkContent, words: sensitiveWord ?? [] }
    },
    { now: !homeworkId },
  )
  /** The words for which the server refused a text. */
  const refused = computed(() => staged.data.value ?? { text: '', words: [] })

  function leave(words: string, ms: number) {
    toast(words)
    done()
    sent.value = true
    later(ms, goOn)
  }

  function hindrance() {
    if (homeworkId) return message() ? '' : '点评内容不能为空'
    return message().length < least ? `留言不能少于${least}字` : ''
  }
  const send = () =>
    homeworkId
      ? getTeamHomeworkFunction({ type: COMMENT, homeworkId, content: message(), source: Number(zarvic) || 1 })
      : // All but a team's messages stand in the learning circle, too.
        submitLesson({ pkId: id, type: kind, content: message(), postRight: !types && TEAMS.includes(type) ? 0 : 1 })

  const submit = useAction(async () => {
    const why = hindrance()
    if (why) return toast(why)
    try {
      await send()
    } catch (error) {
      const { code, msg = '', handled } = error instanceof RequestError ? error : {}
      if (handled) return
      if (homeworkId) return toast(msg || '提交失败')
      if (code !== REFUSED_WORDS) return toast('提交失败')
      toast(msg)
      return later(500, staged.reload)
    }
    leave('提交成功', 1500)
    if (type === 'video' && !homeworkId) reportTask('videoLeaveMessage')
  })

  const save = useAction(async () => {
    if (homeworkId) return toast('点评不支持保存草稿')
    const content = message()
    const saved = await saveOrUpdateHomeworkStaging({ pkId: id, type: kind, content }).then(
      () => true,
      (error) => (error instanceof RequestError && error.handled ? undefined : false),
    )
    if (saved === false) toast('保存失败')
    if (!saved) return
    // Who has written on meanwhile stays, and so do the words that the server hasn't got.
    if (message() === content) leave('草稿保存成功', 1000)
    else toast('草稿保存成功，之后写的内容还没有保存')
  })

  return {
    text,
    unkept,
    staged,
    refused,
    sent,
    submit,
    save,
    placeholder: homeworkId ? '请输入评论内容' : `请输入内容（不能低于${least}字哦）`,
  }
}
