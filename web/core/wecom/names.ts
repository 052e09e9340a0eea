/** What WeCom's client can be asked to do; each name is a function of the WeCom context. */
export const invokeNames = [
  'login', 'wwLog', 'wwReport', 'updateEnterpriseChat', 'getMobile', 'getEmail', 'getQrCode', 'getAvatar',
  'authorize', 'getUserInfo', 'checkSession', 'getCorpList', 'getSetting', 'chooseAttach', 'getSystemInfo',
  'updateForwardButton', 'sendMessageToConv', 'openUserProfile', 'wwOpenUrlScheme', 'sendMessageToWX',
  'showUserProfile', 'postNotification', 'getEnterpriseUserInfo', 'selectExternalContact', 'chooseWxworkContact',
  'getDepartmentList', 'openEnterpriseChat', 'selectConvAndAction', 'selectEnterpriseContact',
  'getDepartmentUserList', 'getCurExternalContact', 'openWechatMiniProgram', 'chooseWxworkVisibleRange',
  'checkAppShareMessageEnable', 'bioassayAuthentication', 'requestPayment', 'shareAppMessageEx', 'idcardVerify',
  'openEnterpriseContact', 'getNFCReaderState', 'startNFCReader', 'stopNFCReader', 'enterHWOpenTalk',
  'queryCurrHWOpenTalk', 'startWecast', 'getMacAddress', 'translateVoice', 'openChatWithMsg', 'canIUsePrivate',
  'operatePrivate', 'bioassayFaceCompare', 'openDeviceProfile', 'enableShareToWxMenuGlobal',
  'shareToExternalContact', 'discoverDevice', 'applyCodeForRestrictedChat', 'openWechatWebviewUrl', 'openUrl',
  'shareToExternalChat', 'sendChatMessage', 'getCurExternalChat', 'getContext', 'openWebview',
  'navigateToAddCustomer', 'launchMiniprogram', 'shareAppMessageToAdmin', 'openSystemBrowserWithSt', 'startMeeting',
  'startLiving', 'replayLiving', 'downloadLivingReplay', 'navigateBackNative', 'selectCorpGroupContact',
  'setShareAttr', 'getShareInfo', 'claimClassAdmin', 'createCorpGroupChat', 'openExistChat', 'updateCorpGroupChat',
  'createSchoolPayment', 'shareToTrainee', 'shareToTraineeChat', 'updateMomentsSetting', 'shareToExternalMoments',
  'navigateToKfChat', 'selectPrivilegedContact', 'chooseMessageFile', 'scanQRCode', 'openThirdAppServiceChat',
  'navigateToApp', 'navigateBackApp', 'openAppManage', 'openAppComment', 'getCurCorpGroupContact', 'applyRunData',
  'createExternalPayment', 'refundExternalPayment', 'openAppDeviceDataAuth', 'getCurCorpGroupChat',
  'wedriveSelectDir', 'wedriveSelectFileForShare', 'wedriveSelectFileForDownload', 'wedocSelectDoc', 'canIUse',
] as const

/**
 * The union of the names in the list, so one edit of the list changes both the runtime array and
 * this type. It depends on `as const`: without it, the array would be a `string[]` and this type
 * would widen to `string`, so a misspelt name would compile. As it stands, 'scanQRCode' is
 * accepted and 'scanQrCode' is not. A name added here isn't added to `configNames`, which is a
 * separate, plain list: 'login' is only in this one, 'shareAppMessage' only in that one.
 */
export type InvokeName = (typeof invokeNames)[number]
