/** The functions for which the page requests permission when it is registered with WeCom. */
export const configNames = [
  'getContext', 'selectEnterpriseContact', 'openUserProfile', 'selectCorpGroupContact', 'claimClassAdmin',
  'getCurCorpGroupContact', 'getCurCorpGroupChat', 'openEnterpriseChat', 'updateEnterpriseChat', 'sendChatMessage',
  'setShareAttr', 'getShareInfo', 'createCorpGroupChat', 'updateCorpGroupChat', 'openAppManage', 'shareAppMessage',
  'chooseMessageFile', 'scanQRCode', 'openDeviceProfile', 'getMobile', 'getEmail', 'getQrCode', 'getAvatar',
  'getUserInfo', 'getCorpList', 'getSetting', 'chooseAttach', 'getSystemInfo', 'showUserProfile',
  'getDepartmentList', 'getDepartmentUserList', 'checkAppShareMessageEnable', 'getCurExternalContact',
  'getCurExternalChat', 'selectExternalContact', 'navigateToAddCustomer', 'launchMiniprogram',
]
