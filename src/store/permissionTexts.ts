/**
 * The texts for each permission. `explanation` is on screen while Android asks the user. `settingsPrompt` is a dialog
 * that offers the phone's settings after the user has denied the permission permanently.
 */
export const PERMISSION_TEXTS = {
  CAMERA: {
    explanation: {
      title: '相机信息授权提示',
      text: '为了实现扫一扫，学习圈上传图片、拍照等操作，需要访问您的拍摄照片和录制权限，您如果拒绝开启，将无法使用上述功能。',
    },
    settingsPrompt: { title: '无法访问相机', text: '相机权限：用于进行二维码识别，拍照等操作' },
  },
  READ_EXTERNAL_STORAGE: {
    explanation: {
      title: '相册权限授权提示',
      text: '为了实现学习圈上传图片、二维码识别等操作，需要访问您的相册权限，您如果拒绝开启，将无法使用上述功能。',
    },
    settingsPrompt: { title: '无法访问相册', text: '相册权限：用于在平台进行图片上传和下载存储图片' },
  },
  WRITE_EXTERNAL_STORAGE: {
    explanation: {
      title: '存储空间/照片权限说明',
      text: '便于您使用该功能上传您的照片/图片/视频及用于更换头像、发布评论/分享、下载、与客服沟通等场景中读取和写入相册和文件内容。',
    },
    settingsPrompt: { title: '无法访问存储空间', text: '存储权限：用于保存图片和文件' },
  },
  CALL_PHONE: {
    explanation: {
      title: '电话权限授权提示',
      text: '为了实现用户拨打电话，联系客服或者平台，需要访问您的电话权限，您如果拒绝开启，将无法使用上述功能',
    },
    settingsPrompt: { title: '无法访问电话', text: '用于用户拨打电话，联系客服或平台' },
  },
}

/** Android's names of the permissions. */
export type PermissionName = keyof typeof PERMISSION_TEXTS
