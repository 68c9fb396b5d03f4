/** The pages of the chat lessons. `tests/everyPage` opens each of them. Ids and texts are from the seed data. */

import { definePages } from '../support/definePages.ts'

export default definePages([
  { path: '/pages/home/mutualLearningList/MutualLearningList', expectedText: /全部.*孩子为什么不肯睡/s },
  { path: '/pages/home/mutualDetail/MutualDetail?id=804', expectedText: '再帮助6个好友即可解锁' },
  { path: '/pages/home/thankfulNotice/ThankfulNotice?id=801', expectedText: '自愿赠与' },
])
