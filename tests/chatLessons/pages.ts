import { pageList } from '../support/pageList.ts'

export default pageList([
  { address: '/pages/home/mutualLearningList/MutualLearningList', shows: /全部.*孩子为什么不肯睡/s },
  { address: '/pages/home/mutualDetail/MutualDetail?id=804', shows: '再帮助6个好友即可解锁' },
  { address: '/pages/home/thankfulNotice/ThankfulNotice?id=801', shows: '自愿赠与' },
])
