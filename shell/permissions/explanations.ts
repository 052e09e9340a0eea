/** Why the app needs a permission. Android phones show this text while the system asks the user for the permission. */
export const permissionExplanations = {
  CameraPhotos: {
    title: '相机/相册权限说明',
    text: '便于您使用该功能上传您的照片/图片/视频及用于素材处理、与客服沟通等场景中读取相册和文件内容',
  },
  Camera: {
    title: '相机权限说明',
    text: '便于您使用该功能拍照素材处理、与客服沟通等场景中发送拍摄图片',
  },
  Photos: {
    title: '相册权限说明',
    text: '便于您使用该功能上传您的照片/图片/视频及用于素材处理、与客服沟通等场景中读取相册和文件内容',
  },
  Microphone: {
    title: '录音权限说明',
    text: '便于使用声音克隆，或者语音转文字等功能',
  },
  Phone: {
    title: '电话/设备状态权限说明',
    text: '用于获取唯一设备识别码IMEI，以提供统计分析服务，为用户提供更好的服务',
  },
  Location: {
    title: '位置权限说明',
    text: '用户获取城市位置，快速展示不同的信息，为用户提供更好的服务',
  },
}

/** The same for each phone operation that asks for permissions itself. */
export const operationExplanations = {
  chooseImage: '为了修改个人头像和发布信息图片，我们需要申请您设备的相机权限和访问相册的权限！',
  chooseVideo: '为了发布信息视频，我们需要申请您设备的相机和访问相册的权限！',
  saveToAlbum: '为了保存推广海报到手机相册, 我们需要申请您设备的存储权限！',
  getLocation: '为了根据您的位置展示信息, 我们需要申请您设备的位置权限！',
  dial: '为了联系客服/用户/咨询等, 我们需要申请您设备的拨打电话权限！',
  scanCode: '为了扫描二维码，我们需要申请您设备的相机权限！',
}
