import { pageList } from '../support/pageList.ts'

const step = (page: string) => `/pages/grow/${page}?sex=1&id=1&nextPageObj={}`
const handedOver = (mainId: number, title: string, itemName: string) => ({
  localNewList: [
    {
      mainId,
      allArrayList: [
        {
          title,
          subTitle: '最近两次自检表对比后的变化',
          count: 1,
          list: [{ id: 101, itemName, describes: [['少看屏幕', '早点睡']] }],
        },
      ],
    },
  ],
})

export default pageList([
  { address: '/pages/grow/checkList/CheckList', shows: '儿童用眼习惯自测' },
  { address: '/pages/grow/checkIntro/CheckIntro?id=1&source=1', shows: '你会得到什么' },
  { address: '/pages/grow/checkSex/CheckSex?sex=-1&id=1', shows: '请选择性别' },
  { address: step('goodHabit/GoodHabit'), shows: '每天吃早餐' },
  { address: step('badHabit/BadHabit'), shows: '经常熬夜' },
  { address: step('healthCheck/NewHealthCheck'), shows: '经期不规律' },
  { address: step('medicalList/MedicalList'), shows: '高血压' },
  { address: step('medicalHistory/MedicalHistory'), shows: '过敏性鼻炎' },
  { address: step('improveData/ImproveData'), shows: '1990-05-12' },
  { address: '/pages/grow/healthCheck/HealthCheck', shows: '入睡困难' },
  { address: '/pages/grow/newSelfCheckDetail/NewSelfCheckDetail?ID=5004', shows: '陆晓雯/女' },
  { address: '/pages/grow/newContrastDetail/NewContrastDetail?id=5004,5001', shows: '上次：' },
  {
    address: '/pages/grow/symptomList/SymptomList?title=已改善&auth=true&checkId=5004&isSelf=1',
    records: handedOver(1, '已改善', '入睡困难'),
    shows: '1.少看屏幕，早点睡；',
  },
  {
    address: '/pages/grow/habitList/HabitList?id=3&checkId=5004&isSelf=1',
    records: handedOver(3, '保持', '饭后散步'),
    shows: '保持（1项）',
  },
  { address: '/pages/grow/releaseCheck/ReleaseCheck?id=5004&mainId=1', shows: '分享到“学习圈”' },
  { address: '/pages/grow/perfect/perfect?id=101', shows: '提交' },
  { address: '/pages/grow/checkPicturePage/CheckPicturePage?id=5004', shows: '症状（7）' },
  { address: '/pages/grow/selfCheckDetail/SelfCheckDetail?ID=5003', shows: '120/78mmHg' },
  { address: '/pages/grow/contrastDetail/ContrastDetail?id=5003,5002', shows: '血压：126/82mmHg' },
  { address: '/pages/profile/vlCheck/VlCheck?auth=true&share=true', shows: '邀请自检表' },
  { address: '/pages/grow/selfCheck/SelfCheck', shows: '症状7项' },
  { address: '/pages/profile/physicalCheck/PhysicalCheck?id=2', shows: '症状3项' },
  { address: '/pages/grow/fansCheckTable/FansCheckTable?id=1005', shows: '症状4项' },
  { address: '/pages/grow/helpFriendCheck/HelpFriendCheck', shows: '王秀兰/女' },
  { address: '/pages/grow/addFriend/AddFriend?type=add', shows: '请选择检测人性别' },
  { address: '/pages/grow/fansCheck/FansCheck', shows: '电话:138****1004' },
  { address: '/pages/grow/inviteSelfChecklist/InviteSelfChecklist', shows: '向日葵' },
  { address: '/pages/grow/inviteFriend/InviteFriend', shows: '邀请好友检测' },
  { address: '/pages/grow/friendBack/friendBack?promoteId=1001', shows: '好友检测', user: 6 },
  { address: '/pages/growth/Growth', shows: /62kg 理想体重|已获得学分/ },
])
