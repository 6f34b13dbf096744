/** The hosts that can be detected, with their names in the log. */
export const SdkPlatform = {
  None: '测试平台', BD: '百度', QQ: 'QQ', OPPO: 'OPPO', TT: '头条', WebWX: 'Web微信', WX: '微信', VIVO: 'VIVO', App: 'App',
} as const;
export type SdkPlatform = (typeof SdkPlatform)[keyof typeof SdkPlatform];
