import { pageList } from '../support/pageList.ts'

export default pageList([{ address: '/pages/index/Index', shows: /专栏课程.*今晚就能用的课/s }])
