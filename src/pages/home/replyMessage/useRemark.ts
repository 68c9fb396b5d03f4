import { getTeamHomeworkFunction, getUserLeaveMessage } from '@/apis/study'
import { useLater, useWriter } from '@/habits'
import type { Query } from '@/navigation'
import { toast } from '@/platform/feedback'
import { goOn } from '@/services/wayOut'
import { sameWords } from '@/utils/text'

const REMARK = 1
const MOST = 100

/** What somebody who looks after a lesson's messages answers to one of them. The server keeps no drafts of it. */
export function useRemark({ homeworkId, zarvic, id: pkId, type }: Query) {
  const later = useLater()

  /** Nothing where the message isn't among the newest. */
  async function stands(remark: string) {
    const found = pkId && (await getUserLeaveMessage({ pkId, type, currentPage: 1, pageSize: MOST, order: 'desc' }))
    const message = found ? found.userMessageList?.find((one) => String(one.homeworkId) === homeworkId) : undefined
    return message && sameWords(message.teacherContent, remark)
  }

  const writer = useWriter({
    about: () => `remark:${homeworkId}`,
    hindrance: (text) => (text ? undefined : '点评内容不能为空'),
    send: (content, signal) =>
      getTeamHomeworkFunction({ type: REMARK, homeworkId, content, source: Number(zarvic) || 1 }, { signal }),
    arrived: stands,
    single: true,
    untilGone: true,
    done() {
      toast('提交成功')
      later(1500, goOn)
    },
  })

  return {
    writer,
    placeholder: '请输入评论内容',
    maySave: () => writer.text.value.trim() !== '',
    save: () => toast('点评不支持保存草稿'),
  }
}
