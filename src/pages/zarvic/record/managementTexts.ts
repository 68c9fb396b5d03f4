/** The texts of the sheet for managing homework, comments and replies. */

import type { ManagementActionType } from './management'

/** What the sheet is about: homework, a comment or a reply. */
export type ContentNoun = '作业' | '评论' | '回复'

interface MenuItem {
  text: string
  /** Who sees this item in the menu. */
  hint: string
}
interface Confirmation {
  title: string
  description: string
  buttonText: string
}

export const getMenuItems = (noun: ContentNoun, isFeatured: boolean): Record<ManagementActionType, MenuItem> => ({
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
const DELETE_EXPLANATION_WITH_POINTS =
  '删除后，本课没有其他已交作业时会扣回提交积分，并可重新填写提交；其他独立奖励保留。请谨慎操作。'

/**
 * Returns the texts of the dialog in which the user confirms each action. `costsPoints` says whether the student can
 * lose points by deleting the homework.
 */
export const getConfirmations = (
  noun: ContentNoun,
  costsPoints: boolean,
): Record<ManagementActionType, Confirmation> => ({
  // Only for featuring homework. It stops being featured without a confirmation.
  feature: { title: '设为精选作业？', description: '精选后，该作业将显示精选标识。', buttonText: '确认精选' },
  hide: { title: `确认屏蔽该${noun}？`, description: HIDE_EXPLANATIONS[noun], buttonText: '确认屏蔽' },
  delete: {
    title: `确认删除该${noun}？`,
    description: costsPoints ? DELETE_EXPLANATION_WITH_POINTS : DELETE_EXPLANATION,
    buttonText: '确认删除',
  },
})
