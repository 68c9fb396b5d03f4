/** The pages of the legal texts that the login page mentions. */
export const legalPages: Record<string, string> = {
  服务使用协议: 'pages/agreement/agreement',
  用户协议: 'pages/privacy/privacy',
  隐私协议: 'pages/newPrivacy/NewPrivacy',
  免责声明: 'pages/disclaimers/Disclaimers',
}
