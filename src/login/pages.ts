/** Pages of the login window's controller "page". */
export const LoginPageIndex = { PAGE_INDEX_登陆账号: 0, PAGE_INDEX_进入游戏: 1, PAGE_INDEX_选择服务器: 2, PAGE_INDEX_创建角色: 3 } as const;
export const INVALID_INDEX = -1;
