export const QUIZ_RULES = [
  '1. 本次抽奖活动每人仅可获得1张抽奖券；',
  '2. 题目全部作答正确即可领取1张抽奖券参与抽奖；',
  '3. 若在答题中作答错误，分享本活动即可获得1次答题机会；每作答1次若仍未作答正确，需要再次分享本活动获取答题机会；',
  '4. 每道题作答正确后才能进入下一题',
]

export type DialogName = keyof typeof DIALOG_PROPS

/** The props of `Dialog` for each dialog of the quiz. The page itself adds the text of the rules. */
export const DIALOG_PROPS = {
  rules: { title: '答题规则', hideCancel: true, confirmText: '已知晓' },
  wrongAnswer: {
    title: '抱歉，本题作答错误',
    text: '分享活动即可获得答题机会哦～',
    cancelText: '放弃答题',
    confirmText: '去分享',
  },
  leavePage: {
    title: '提示',
    text: '退出答题页面后，再次答题将重新开始，是否放弃本次作答？',
    cancelText: '放弃答题',
    confirmText: '继续作答',
  },
}
