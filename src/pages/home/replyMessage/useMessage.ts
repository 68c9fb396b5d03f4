import { isRefusal, RESPONSE_CODE } from '@/apis/http'
import { getUserLeaveMessage, saveOrUpdateHomeworkStaging, selectHomeworkStaging, submitLesson } from '@/apis/study'
import { textToSend } from '@/components/form/text'
import { earlyRows, newAmong, useLater, useWriter } from '@/habits'
import type { Query } from '@/navigation'
import { toast } from '@/platform/feedback'
import { reportTask } from '@/services/campaign'
import { ownHomework } from '@/services/posts/own'
import { goOn } from '@/services/wayOut'
import { userId } from '@/store/session'

const TEAMS = ['team', 'teamVideo']

interface Row {
  id: number | string
  text?: string
}

/** What the member has written last where such a message goes: a team's messages stay out of the learning circle. */
async function written(ofTeam: boolean, lesson: { pkId?: string; type: string }): Promise<Row[]> {
  if (!ofTeam) return (await ownHomework()).map(({ postId: id, postContent: text }) => ({ id, text }))
  const found = await getUserLeaveMessage({ ...lesson, currentPage: 1, pageSize: 20, order: 'desc' })
  return (found?.userMessageList ?? [])
    .filter(({ messageUserId }) => messageUserId === userId())
    .map(({ homeworkId: id, homeworkContent: text }) => ({ id, text }))
}

/** A member's message about a lesson, with the draft that the server keeps of it. */
export function useMessage({ id: pkId, type: kind = '', types, teacher }: Query) {
  const later = useLater()
  const type = types ? 'zarvic' : kind
  const ofTeam = TEAMS.includes(type)
  const least = teacher && Number(teacher) !== 1 ? 15 : 100
  const lesson = { pkId, type }
  const earlier = earlyRows(() => written(ofTeam, lesson))
  void earlier.look()

  const writer = useWriter({
    about: () => `message:${type}:${pkId}`,
    async staged() {
      const found = await selectHomeworkStaging(lesson)
      return { text: found?.homeworkContent, words: found?.sensitiveWord }
    },
    hindrance: (text) => (text.length < least ? `留言不能少于${least}字` : undefined),
    ...newAmong({
      shown: earlier.shown,
      fetch: () => written(ofTeam, lesson),
      key: ({ id }) => id,
      is: ({ text = '' }, sent: string) => textToSend(text) === textToSend(sent),
    }),
    send: (content, signal) => submitLesson({ ...lesson, content, postRight: ofTeam ? 0 : 1 }, { signal }),
    refused: ({ code }) => code !== RESPONSE_CODE.REFUSED_WORDS && toast('提交失败'),
    untilGone: true,
    done() {
      toast('提交成功')
      if (kind === 'video') reportTask('videoLeaveMessage')
      later(1500, goOn)
    },
    save: (content) =>
      saveOrUpdateHomeworkStaging({ ...lesson, content }).catch((error) => {
        if (isRefusal(error)) toast('保存失败')
        throw error
      }),
    saved(kept) {
      if (!kept) return toast('草稿已清空')
      const isAll = () => writer.text.value.trim() === kept
      toast(isAll() ? '草稿保存成功' : '草稿保存成功，之后写的内容还没有保存')
      // Whoever writes on stays.
      later(1000, () => isAll() && goOn())
    },
  })

  const { text, staged, save } = writer
  return {
    writer,
    placeholder: `请输入内容（不能低于${least}字哦）`,
    /** Saving an empty text throws the saved draft away. */
    maySave: () => Boolean(text.value.trim() || staged.data.value?.text),
    save: () => save(),
  }
}
