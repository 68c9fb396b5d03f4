import { ref } from 'vue'
import { RequestError } from '@/apis/http'
import { getTeamHomeworkFunction, saveOrUpdateHomeworkStaging, selectHomeworkStaging, submitLesson } from '@/apis/study'
import { useAction, useLater } from '@/habits'
import type { Query } from '@/navigation'
import { toast } from '@/platform/feedback'
import { campaignTask, finishNewDaysFun } from '@/services/campaign'
import { goOn } from '@/services/wayOut'
import { useDraft } from './useDraft'

const REFUSED_WORDS = 370042
const COMMENT = 1
const TEAMS = ['team', 'teamVideo']

/** A member's message about a lesson, or a teacher's comment on one. */
export function useMessage({ id, type = '', types, teacher, homeworkId, zarvic }: Query) {
  const later = useLater()
  const kind = types ? 'zarvic' : type
  const { text, done } = useDraft(homeworkId ? `comment:${homeworkId}` : `${kind}:${id}`)
  const least = teacher && Number(teacher) !== 1 ? 15 : 100
  const message = () => text.value.trim()
  /** The words for which the server refused a text. */
  const refused = ref({ text: '', words: [] as string[] })
  const sent = ref(false)

  /** Loads what the server keeps. It never takes the place of what stands in the box. */
  async function loadStaged() {
    const staged = await selectHomeworkStaging({ pkId: id, type: kind }).catch(() => null)
    refused.value = { text: staged?.homeworkContent ?? '', words: staged?.sensitiveWord ?? [] }
    if (!message() && staged?.homeworkContent) text.value = staged.homeworkContent
  }
  if (!homeworkId) void loadStaged()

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
      return later(500, loadStaged)
    }
    leave('提交成功', 1500)
    const task = type === 'video' && !homeworkId ? campaignTask('videoLeaveMessage') : undefined
    if (task !== undefined) void finishNewDaysFun(task)
  })

  const save = useAction(async () => {
    if (homeworkId) return toast('点评不支持保存草稿')
    const saved = await saveOrUpdateHomeworkStaging({ pkId: id, type: kind, content: message() }).then(
      () => true,
      (error) => (error instanceof RequestError && error.handled ? undefined : false),
    )
    if (saved) leave('草稿保存成功', 1000)
    else if (saved === false) toast('保存失败')
  })

  return {
    text,
    refused,
    sent,
    submit,
    save,
    placeholder: homeworkId ? '请输入评论内容' : `请输入内容（不能低于${least}字哦）`,
  }
}
