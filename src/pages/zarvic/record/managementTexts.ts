import type { ManagementAction } from './management'

/** The texts of the sheet for managing homework, comments and replies. */

type ActionType = ManagementAction['type']

export type ContentNoun = '作业' | '评论' | '回复'

interface Confirmation {
  title: string
  description: string
  button: string
}

export const getMenuTexts = (
  noun: ContentNoun,
  isFeatured: boolean,
): Record<ActionType, { text: string; hint: string }> => ({
  feature: { text: isFeatured ? '取消精选' : '精选作业', hint: '管理权限' },
  hide: { text: `屏蔽${noun}`, hint: '仅管理可见' },
  delete: { text: `删除${noun}`, hint: '仅本人' },
})

const HIDE_EXPLANATIONS: Record<ContentNoun, string> = {
  作业: '屏蔽后，普通学员将无法查看该作业及互动。',
  评论: '屏蔽后，该评论及其回复将不再对普通学员显示。',
  回复: '屏蔽后，该回复将不再对普通学员显示。',
}
const DELETE_EXPLANATION = '删除后无法恢复，请谨慎操作。'
const DELETE_COSTS_POINTS =
  '删除后，本课没有其他已交作业时会扣回提交积分，并可重新填写提交；其他独立奖励保留。请谨慎操作。'

/** `costsPoints`: the student loses the points for the homework after deleting it. */
export const getConfirmations = (noun: ContentNoun, costsPoints: boolean): Record<ActionType, Confirmation> => ({
  feature: { title: '设为精选作业？', description: '精选后，该作业将显示精选标识。', button: '确认精选' },
  hide: { title: `确认屏蔽该${noun}？`, description: HIDE_EXPLANATIONS[noun], button: '确认屏蔽' },
  delete: {
    title: `确认删除该${noun}？`,
    description: costsPoints ? DELETE_COSTS_POINTS : DELETE_EXPLANATION,
    button: '确认删除',
  },
})
