#!/usr/bin/env bash
# Makes frames.txt, key.pem and key.xml with tools that know nothing of this project. A line of frames.txt is: who speaks,
# the clear part, the secret part (or the bytes of a file in hexadecimal, or nothing), the frame in hexadecimal.
# In chat.txt, the frames of the chat, all is clear.
set -euo pipefail
cd "$(dirname "$0")"

hex() { od -An -v -tx1 | tr -d ' \n'; }
key=$(printf PALISADEPALISADE | hex)

line() { # WHO CLEAR SECRET REST
  local body
  body=$(printf %s "$2" | hex)0f0f0f0f0f0f0f0f$4
  printf '%s\t%s\t%s\t%08x%s\n' "$1" "$2" "$3" $((${#body} / 2)) "$body"
}
plain() { line "$1" "$2" "" ""; }
sealed() { line "$1" "$2" "$3" "$(printf %s "$3" | gzip -n | openssl enc -aes-128-ecb -K "$key" | hex)"; }
chat() { # WHO TEXT
  local body
  body=$(printf %s "$2" | gzip -n | hex)
  printf '%s\t%s\t\t%08x%s\n' "$1" "$2" $((${#body} / 2)) "$body"
}
file() { line server "$1" "$2" "$2"; }

[ -f key.pem ] || openssl genrsa -out key.pem 2048 2>/dev/null
modulus=$(openssl rsa -in key.pem -noout -modulus | cut -d= -f2)
xml="<RSAKeyValue><Modulus>$(printf %s "$modulus" | basenc --base16 -d | base64 -w0)</Modulus><Exponent>AQAB</Exponent></RSAKeyValue>"
printf %s "$xml" >key.xml
r=$(printf PALISADEPALISADE | openssl pkeyutl -encrypt -inkey key.pem | base64 -w0)

{
  plain client '{"c":"zol","v":"1.0.0"}'
  plain server '{"c":"zol","xioServerURI":"127.0.0.1@7001","msgServerURI":""}'
  plain client '{"c":"bluemoon","v":"1.0.0","platform":"Android","storeID":"palisade","internalID":"ZUV"}'
  plain server '{"c":"bluemoon","sessionID":"s1","xmlPubicKey":"'"$xml"'","versionAllow":true,"allowIPV6":false,"xioServerURI":"127.0.0.1@7001","msgServerURI":""}'
  plain client '{"c":"sandbird","i":"s1","v":"1.0.0","r":"'"$r"'"}'
  sealed server '{"c":"sandbird","xioServerURI":"127.0.0.1@7001"}' '{"svrkey":9223372036854775807,"fileKey":"ABCDEFGHIJKLMNOP","citiesHashMD5":"d41d8cd98f00b204e9800998ecf8427e"}'
  sealed client '{"c":"bluebird","i":"s1","v":"1.0.0"}' '{"serviceClass":"ServiceTunnelTest"}'
  sealed server '{"c":"bluebird","xioServerURI":"127.0.0.1@7001"}' '{"request":"success"}'
  sealed server '{"c":"bluebird","xioServerURI":"127.0.0.1@7001"}' '{}'
  sealed client '{"c":"bluebird","i":"s1","b":1,"v":"1.0.0"}' '{"serviceClass":"ServiceGetFile","serverName":"TarnwickGeneric","fileName":"citiesHash"}'
  file '{"c":"bluebird","xioServerURI":"127.0.0.1@7001","b":1,"fileName":"citiesHash"}' 410f0f0f0f0f0f0f0f0f0f42
  sealed client '{"c":"valor","v":"1.0.0","u":"u1"}' '{"ServiceName":"Heartbeat","SenderName":"Jürgen 王"}'
  sealed server '{"c":"valor"}' '{"ServiceName":"Heartbeat","request":"success"}'
  plain server '{"c":"error","failReason":"internalError"}'
} >frames.txt
{
  chat client '{"Type":"Cmd","Cmd":"Pub","GID":"World","Channel":"World","Content":"Grüße 王","SenderVIPLv":4,"SenderNation":"FR","SenderName":"Alba","SenderID":"u1"}'
  chat server '{"Type":"MsgHistory","GID":"FR","Channel":"Nation","MsgHistory":[{"Type":"Msg","Channel":"Nation","GID":"FR","Content":"a","TS":1700000000000}]}'
  chat server '{"Type":"Msg","Cmd":"Pub","GID":"World","Channel":"World","Content":"Grüße 王","SenderVIPLv":4,"SenderNation":"FR","SenderName":"Alba","SenderID":"u1","TS":1700000000000}'
  chat server '{"Type":"Heartbeat"}'
} >chat.txt
