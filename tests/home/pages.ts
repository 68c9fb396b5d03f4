import { pageList } from '../support/pageList.ts'

export default pageList([{ path: '/pages/index/Index', expectedText: /专栏课程.*今晚就能用的课/s }])
