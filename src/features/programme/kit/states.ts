import type { IconName } from './icons'

/**
 * What a page of the class programme shows instead of its content. `outOfScope` is for the students of other practical
 * classes, which have other pages.
 */
export type PageStateName = 'loading' | 'error' | 'empty' | 'forbidden' | 'unauthenticated' | 'outOfScope'

/** What `PageState` shows if the page passes no icon or texts. */
export const DEFAULT_CONTENTS: Record<PageStateName, { icon: IconName; title: string; description: string }> = {
  loading: { icon: 'loading', title: '正在加载', description: '请稍候' },
  error: { icon: 'retry', title: '暂时没能加载', description: '请检查网络后重试' },
  empty: { icon: 'record', title: '这里还没有记录', description: '新的学习记录会出现在这里' },
  forbidden: { icon: 'lock', title: '暂无查看权限', description: '您暂时无法查看这份记录' },
  unauthenticated: { icon: 'profile', title: '登录后继续学习', description: '登录后查看您的班级和学习成果' },
  outOfScope: { icon: 'back', title: '请返回原实战班', description: '当前期次使用原有学习页面' },
}
