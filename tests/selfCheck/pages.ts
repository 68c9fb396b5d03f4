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
  { path: '/pages/grow/checkList/CheckList', expectedText: '儿童用眼习惯自测' },
  { path: '/pages/grow/checkIntro/CheckIntro?id=1&source=1', expectedText: '你会得到什么' },
  { path: '/pages/grow/checkSex/CheckSex?sex=-1&id=1', expectedText: '请选择性别' },
  { path: step('goodHabit/GoodHabit'), expectedText: '每天吃早餐' },
  { path: step('badHabit/BadHabit'), expectedText: '经常熬夜' },
  { path: step('healthCheck/NewHealthCheck'), expectedText: '经期不规律' },
  { path: step('medicalList/MedicalList'), expectedText: '高血压' },
  { path: step('medicalHistory/MedicalHistory'), expectedText: '过敏性鼻炎' },
  { path: step('improveData/ImproveData'), expectedText: '1990-05-12' },
  { path: '/pages/grow/healthCheck/HealthCheck', expectedText: '入睡困难' },
  { path: '/pages/grow/newSelfCheckDetail/NewSelfCheckDetail?ID=5004', expectedText: '陆晓雯/女' },
  { path: '/pages/grow/newContrastDetail/NewContrastDetail?id=5004,5001', expectedText: '上次：' },
  {
    path: '/pages/grow/symptomList/SymptomList?title=已改善&auth=true&checkId=5004&isSelf=1',
    localStorage: handedOver(1, '已改善', '入睡困难'),
    expectedText: '1.少看屏幕，早点睡；',
  },
  {
    path: '/pages/grow/habitList/HabitList?id=3&checkId=5004&isSelf=1',
    localStorage: handedOver(3, '保持', '饭后散步'),
    expectedText: '保持（1项）',
  },
  { path: '/pages/grow/releaseCheck/ReleaseCheck?id=5004&mainId=1', expectedText: '分享到“学习圈”' },
  { path: '/pages/grow/perfect/perfect?id=101', expectedText: '提交' },
  { path: '/pages/grow/checkPicturePage/CheckPicturePage?id=5004', expectedText: '症状（7）' },
  { path: '/pages/grow/selfCheckDetail/SelfCheckDetail?ID=5003', expectedText: '120/78mmHg' },
  { path: '/pages/grow/contrastDetail/ContrastDetail?id=5003,5002', expectedText: '血压：126/82mmHg' },
  { path: '/pages/profile/vlCheck/VlCheck?auth=true&share=true', expectedText: '邀请自检表' },
  { path: '/pages/grow/selfCheck/SelfCheck', expectedText: '症状7项' },
  { path: '/pages/profile/physicalCheck/PhysicalCheck?id=2', expectedText: '症状3项' },
  { path: '/pages/grow/fansCheckTable/FansCheckTable?id=1005', expectedText: '症状4项' },
  { path: '/pages/grow/helpFriendCheck/HelpFriendCheck', expectedText: '王秀兰/女' },
  { path: '/pages/grow/addFriend/AddFriend?type=add', expectedText: '请选择检测人性别' },
  { path: '/pages/grow/fansCheck/FansCheck', expectedText: '电话:138****1004' },
  { path: '/pages/grow/inviteSelfChecklist/InviteSelfChecklist', expectedText: '向日葵' },
  { path: '/pages/grow/inviteFriend/InviteFriend', expectedText: '邀请好友检测' },
  { path: '/pages/grow/friendBack/friendBack?promoteId=1001', expectedText: '好友检测', user: 6 },
  { path: '/pages/growth/Growth', expectedText: /62kg 理想体重|已获得学分/ },
])
