/*
 * Turns the parameters of a lesson link into a writer for a message, a placeholder and the
 * controls for the server's draft. The lesson's type decides both the `postRight` value and which
 * messages `written` loads, so the two always match. Sending and saving run through
 * `useCommentWriter`, which gets the length rule, the draft request and the callbacks for the
 * outcome from here.
 */
import { isRefusal, RESPONSE_CODE, tellIfWordless } from '@/apis/http'
import { getUserLeaveMessage, saveOrUpdateHomeworkStaging } from '@/apis/study'
import { lessonPlace, useCommentWriter } from '@/components/writing/useCommentWriter'
import { useLater } from '@/habits'
import type { Query } from '@/navigation'
import { toast } from '@/platform/feedback'
import { reportTask } from '@/services/campaign'
import { ownHomework } from '@/services/posts/own'
import { WRITTEN_PAGE, type WrittenRow } from '@/services/posts/written'
import { goOn } from '@/services/wayOut'
import { userId } from '@/store/session'
import { listOf } from '@/utils/lists'

const TEAMS = ['team', 'teamVideo']

/** What the member has written last where such a message goes: a team's messages stay out of the learning circle. */
async function written(ofTeam: boolean, lesson: { pkId?: string; type: string }): Promise<WrittenRow[]> {
  if (!ofTeam) return (await ownHomework()).map(({ postId: id, postContent: text }) => ({ id, text, mine: true }))
  const found = await getUserLeaveMessage({ ...lesson, currentPage: 1, pageSize: WRITTEN_PAGE, order: 'desc' })
  // Ids are compared as strings, so a number 7 and a string "7" count as the same member.
  return listOf(found?.userMessageList).map(({ homeworkId: id, homeworkContent: text, messageUserId }) => ({
    id,
    text,
    mine: String(messageUserId) === String(userId()),
  }))
}

/** A member's message about a lesson, with the draft that the server keeps of it. */
export function useMessage({ id: pkId, type: kind = '', types, teacher }: Query) {
  const later = useLater()
  // `types` wins over `type`: a link with both `types=1` and `type=team` gives 'zarvic', which
  // doesn't count as a team.
  const type = types ? 'zarvic' : kind
  const ofTeam = TEAMS.includes(type)
  // Without `teacher`, or with `teacher=1`, the minimum is 100 characters; `teacher=7` lowers it
  // to 15.
  const least = teacher && Number(teacher) !== 1 ? 15 : 100
  const lesson = { pkId, type }
  const place = lessonPlace(lesson, { postRight: ofTeam ? 0 : 1 }, () => written(ofTeam, lesson))

  const { writer, look } = useCommentWriter(() => place, {
    hindrance: (text) => (text.length < least ? `留言不能少于${least}字` : undefined),
    refused: ({ code }) => code !== RESPONSE_CODE.REFUSED_WORDS && toast('提交失败'),
    untilGone: true,
    done() {
      toast('提交成功')
      if (kind === 'video') reportTask('videoLeaveMessage')
      later(1500, goOn)
    },
    save: (content) =>
      saveOrUpdateHomeworkStaging({ ...lesson, content }).catch((error) => {
        tellIfWordless(error)
        if (isRefusal(error)) toast('保存失败')
        // Without this, the failed request would resolve as if the draft had been saved.
        throw error
      }),
    saved(kept) {
      if (!kept) return toast('草稿已清空')
      // A function, because the text is compared twice: now for the toast, and again when the
      // delay ends.
      const isAll = () => writer.text.value.trim() === kept
      toast(isAll() ? '草稿保存成功' : '草稿保存成功，之后写的内容还没有保存')
      // Whoever writes on stays.
      later(1000, () => isAll() && goOn())
    },
  })

  void look()

  const { text, staged, save } = writer
  return {
    writer,
    placeholder: `请输入内容（不能低于${least}字哦）`,
    /** Saving an empty text throws the saved draft away. */
    maySave: () => Boolean(text.value.trim() || staged.data.value?.text),
    save: () => save(),
  }
}
